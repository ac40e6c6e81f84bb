using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>Leads the eye from one page to the next: the picture of the old one stays until the new one has something to show, and fades.</summary>
/// <remarks>That is the look alone. The new page is open from the first moment, and whatever follows on its arrival does not wait. Programs without a screen have no crossings.</remarks>
public sealed partial class Crossing : UiBehaviour
{
    [Dependency] private static partial RenderSystem Rendering { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Above the page with its wallet, and beneath whatever opens on it.</summary>
    private const float StepAbovePage = 0.3f;

    private const float SecondsToFade = 0.12f;

    /// <summary>Then the page shows as it is. Whoever waits for an answer longer than that has to be told so.</summary>
    private const float LongestWait = 0.6f;

    /// <summary>A page needs some frames, however long they take.</summary>
    private const float LongestFrame = 0.15f;

    /// <summary>The fade would end before anybody has seen it.</summary>
    private const float LongestFrameOfFade = 0.05f;

    [Part] private SceneObject _shield = null!;

    private readonly Material _blend = new("FullScreenImageBlend");
    private ViewController? _page;
    private int _firstFrame;
    private float _seconds;
    private float _alpha = 1;

    /// <summary>Begins with what the player sees now.</summary>
    /// <param name="page">Where he is from now on; the last one named within a frame.</param>
    internal static void To(ViewController page)
    {
        var (frame, last) = (Runtime.Current.Time.FrameCount, Runtime.Current.Scenes.FindFirst<Crossing>());
        if (last.Exists() && last._firstFrame == frame)
        {
            last._page = page;
            return;
        }

        if (Rendering.CopyScreen() is not { } picture)
            return;

        // The picture shows how far that one has come.
        if (last.Exists())
            last.SceneObject.DestroyNow();

        var crossing = Assets.Load<Crossing>()!.SceneObject.Instantiate().GetComponent<Crossing>()!;
        crossing.SceneObject.KeepAcrossScenes();
        (crossing._page, crossing._firstFrame) = (page, frame);
        crossing.Show(picture);
    }

    protected override void LateUpdate()
    {
        var (camera, seconds) = (GetComponent<Camera>()!, Runtime.Current.Time.UnscaledDelta);
        if (_page?.View() is var view && view.Exists())
            camera.Depth = view.GetDepth() + StepAbovePage;

        _seconds += MathF.Min(seconds, LongestFrame);
        if (camera.CoversScreen && _seconds < LongestWait && !HasArrived())
            return;

        // What shines through can be touched.
        camera.CoversScreen = false;
        _shield.SetActive(false);
        _alpha -= MathF.Min(seconds, LongestFrameOfFade) / SecondsToFade;
        _blend.SetFloat("_Alpha", _alpha);
        if (_alpha <= 0)
            SceneObject.Destroy();
    }

    private void Show(RenderTexture picture)
    {
        var commands = new CommandList();
        commands.Blit(picture, null, _blend);
        GetComponent<Camera>()!.CommandsAfterPicture.Add(commands);
    }

    /// <summary>The page was drawn once in the dark, and misses nothing.</summary>
    private bool HasArrived() =>
        Runtime.Current.Time.FrameCount > _firstFrame && Rendering.IsPrepared
        && (_page == null || _page.Parts.Select(static part => part.ViewSceneObject).Where(static part => part.Exists())
            .SelectMany(static part => part!.GetComponentsInChildren<IArrives>()).All(static part => part.HasArrived));
}
