using Engine.Rendering;
using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>Crossfade between two pages: a picture of the old page stays on the screen until the new page has something to show, and then fades.</summary>
/// <remarks>This changes only the looks. The new page is open from the first moment, and nothing else waits for the fade. There are no
/// crossfades without a screen.</remarks>
public sealed partial class Crossing : UiBehaviour
{
    [Dependency] private static partial RenderSystem Rendering { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial SceneWireframe Wireframe { get; }

    /// <summary>Camera depth above the new page and its wallet, and beneath all screens that open on the page.</summary>
    private const float StepAbovePage = 0.3f;

    private const float SecondsToFade = 0.12f;

    /// <summary>Seconds after which the old picture fades, even if the new page is not ready.</summary>
    private const float LongestWait = 1.2f;

    /// <summary>Seconds after which the old picture fades although the page still waits for the server. The page itself says then that it is loading.</summary>
    private const float LongestWaitForAnswer = 0.6f;

    /// <summary>Upper limit of the seconds that one frame counts for while waiting: a page needs some frames, however long they take.</summary>
    private const float LongestFrame = 0.15f;

    /// <summary>Upper limit of the seconds that one frame counts for while fading. After a long frame the fade would otherwise be over unseen.</summary>
    private const float LongestFrameOfFade = 0.05f;

    [Part] private SceneObject _shield = null!;

    private readonly Material _blend = new("FullScreenImageBlend");
    private View _page = null!;
    private Camera _camera = null!;
    private RenderTexture? _picture;
    private float _seconds;
    private float _alpha = 1;

    /// <summary>Whether the new page was drawn once behind the picture. Only then is it known which of its parts are still loading.</summary>
    private bool _wasDrawn;

    /// <summary>Whether the picture of the old page still covers the new one.</summary>
    internal static bool HidesPage => Runtime.Current.Scenes.FindFirst<Crossing>() is var last && last.Exists() && last._camera.CoversScreen;

    /// <summary>Starts a crossfade from the present picture. Does nothing while the loading screen shows, which fades by itself.</summary>
    /// <param name="page">The new page.</param>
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

        // The new picture already contains the half-faded one of the last crossfade.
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
        // After a loading screen, the old page must not appear again.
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

        // Once the new page shines through, the player can touch it.
        _camera.CoversScreen = false;
        _shield.SetActive(false);
        _alpha -= MathF.Min(seconds, LongestFrameOfFade) / SecondsToFade;
        _blend.SetFloat("_Alpha", _alpha);
        if (_alpha <= 0)
            SceneObject.Destroy();
    }

    /// <summary>Frees the picture at once. A player who leafs through pages quickly would otherwise fill the memory with them.</summary>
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
