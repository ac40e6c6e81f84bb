using Engine.Rendering;
using Game.Match.Players;
using Game.Platform.Loading;
using Game.Screens.Navigation;

namespace Game.Screens.Startup;

/// <summary>Shows the loading screen until the player's own animal stands in the match.</summary>
public sealed partial class MatchCurtain : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial RenderSystem Rendering { get; }

    private const string Requester = "gameplay";
    private const string PlayerProgress = "player";

    /// <summary>Seconds for which the loading screen stays after the player's animal has appeared: the camera moves to it, and the other animals land.</summary>
    private const double SecondsHidden = 0.15;

    /// <summary>Upper limit of these seconds, if the renderer still finds new things to prepare in each frame.</summary>
    private const double MostSecondsHidden = 1.5;

    /// <summary>Upper limit of the seconds that one frame counts for, since the match advances by only one step in it.</summary>
    private const float LongestFrame = 1f / 60;

    private SceneWireframe _screens = null!;
    private LoadProgressMap _progress = null!;
    private double _secondsWithPlayer;

    /// <summary>Shows the loading screen, whose bar follows the progress.</summary>
    public static void Lower(SceneWireframe screens, LoadProgressMap progress)
    {
        progress.AddLoadProgress(new ZeroLoadProgress(PlayerProgress));
        screens.PresentLoadingView(Requester);
        screens.AddLoadProgress(progress);
        if (Runtime.Current.Scenes.FindFirst<MatchCurtain>().Exists())
            return;

        var curtain = new SceneObject(nameof(MatchCurtain)).AddComponent<MatchCurtain>();
        curtain.SceneObject.KeepAcrossScenes();
        (curtain._screens, curtain._progress) = (screens, progress);
    }

    /// <summary>Hides the loading screen at once, for example when the match ends before the player's animal appears.</summary>
    public static void Raise()
    {
        var curtain = Runtime.Current.Scenes.FindFirst<MatchCurtain>();
        if (curtain.Exists())
            curtain.Lift();
    }

    protected override void Update()
    {
        if (MainPlayer == null || !MainPlayer.Behaviour.Exists())
            return;

        _progress.AddLoadProgress(new CompletedLoadProgress(PlayerProgress));
        _secondsWithPlayer += Math.Min(Runtime.Current.Time.UnscaledDelta, LongestFrame);
        if (_secondsWithPlayer < SecondsHidden || (!Rendering.IsPrepared && _secondsWithPlayer < MostSecondsHidden))
            return;

        Lift();
    }

    private void Lift()
    {
        _screens.DismissLoading(Requester);
        SceneObject.Destroy();
    }
}
