using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>Leads the eye from one page to the next: the picture of the old one stays until the new one has something to show, and fades.</summary>
/// <remarks>That is the look alone. The new page is open from the first moment, and whatever follows on its arrival does not wait. Programs without a screen have no crossings.</remarks>
public sealed partial class Crossing : UiBehaviour
{
    [Dependency] private static partial RenderSystem Rendering { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial SceneWireframe Wireframe { get; }

    /// <summary>Above the page with its wallet, and beneath whatever opens on it.</summary>
    private const float StepAbovePage = 0.3f;

    private const float SecondsToFade = 0.12f;

    /// <summary>Then the page shows as it is.</summary>
    private const float LongestWait = 1.2f;

    /// <summary>Whoever waits for an answer longer than that has to be told so, which the page does.</summary>
    private const float LongestWaitForAnswer = 0.6f;

    /// <summary>A page needs some frames, however long they take.</summary>
    private const float LongestFrame = 0.15f;

    /// <summary>After longer ones, the fade would be over before anybody has seen it.</summary>
    private const float LongestFrameOfFade = 0.05f;

    [Part] private SceneObject _shield = null!;

    private readonly Material _blend = new("FullScreenImageBlend");
    private View _page = null!;
    private Camera _camera = null!;
    private RenderTexture? _picture;
    private float _seconds;
    private float _alpha = 1;

    /// <summary>What the page misses shows only once it was drawn in the dark.</summary>
    private bool _wasDrawn;

    /// <summary>The player still sees the page before.</summary>
    internal static bool HidesPage => Runtime.Current.Scenes.FindFirst<Crossing>() is var last && last.Exists() && last._camera.CoversScreen;

    /// <summary>Begins with what the player sees now; a loading screen fades by itself.</summary>
    /// <param name="page">Where he is from now on.</param>
    internal static void To(View page)
    {
        if (Wireframe.CurrentLoadingViewController != null)
            return;

        var last = Runtime.Current.Scenes.FindFirst<Crossing>();
        if (last.Exists() && last._camera.CoversScreen)
        {
            last.Await(page);
            return;
        }

        if (Rendering.CopyScreen() is not { } picture)
            return;

        // The picture shows how far that one has come.
        if (last.Exists())
            last.SceneObject.DestroyNow();

        var crossing = Assets.Load<Crossing>()!.SceneObject.Instantiate().GetComponent<Crossing>()!;
        crossing.SceneObject.KeepAcrossScenes();
        crossing.Show(picture);
        crossing.Await(page);
    }

    protected override void Awake() => _camera = GetComponent<Camera>()!;

    protected override void LateUpdate()
    {
        // Nobody wants to see the old page again after that.
        if (Wireframe.CurrentLoadingViewController != null)
        {
            SceneObject.Destroy();
            return;
        }

        var seconds = Runtime.Current.Time.UnscaledDelta;
        _seconds += MathF.Min(seconds, LongestFrame);
        Rise();
        if (_camera.CoversScreen && _seconds < LongestWait && (!_wasDrawn || !HasArrived()))
        {
            _wasDrawn = true;
            return;
        }

        // What shines through can be touched.
        _camera.CoversScreen = false;
        _shield.SetActive(false);
        _alpha -= MathF.Min(seconds, LongestFrameOfFade) / SecondsToFade;
        _blend.SetFloat("_Alpha", _alpha);
        if (_alpha <= 0)
            SceneObject.Destroy();
    }

    /// <summary>Somebody who leafs through pages would otherwise fill the memory with them.</summary>
    protected override void OnDestroy()
    {
        if (_picture.Exists())
            _picture.DestroyNow();
    }

    private void Show(RenderTexture picture)
    {
        _picture = picture;
        var commands = new CommandList();
        commands.Blit(picture, null, _blend);
        _camera.CommandsAfterPicture.Add(commands);
    }

    private void Await(View page)
    {
        (_page, _seconds, _wasDrawn) = (page, 0, false);
        Rise();
    }

    private void Rise()
    {
        if (_page.Exists())
            _camera.Depth = _page.GetDepth() + StepAbovePage;
    }

    private bool HasArrived() =>
        Rendering.IsPrepared
        && (!_page.Exists() || ((_page.Controller as ViewController)?.Parts.Select(static part => part.ViewSceneObject) ?? [_page.SceneObject]).Where(static part => part.Exists())
            .SelectMany(static part => part!.Transform.Root.GetComponentsInChildren<IArrives>()).All(part => part.HasArrived || (part is Awaited && _seconds > LongestWaitForAnswer)));
}
