using Game.Match.Players;
using Game.Platform.Loading;

namespace Game.Screens.Startup;

/// <summary>Covers the screen until the player's own animal stands in a match.</summary>
public sealed partial class MatchCurtain : Behaviour
{
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string PlayerProgress = "player";

    /// <summary>The first pictures of an arena take long: the camera has yet to find the player, and all others land.</summary>
    private const int HiddenFrames = 10;

    private LoadingView _view = null!;
    private LoadProgressMap _progress = null!;
    private int _framesWithPlayer;

    /// <summary>Covers the screen; the bar follows the progress.</summary>
    public static void Lower(LoadProgressMap progress)
    {
        progress.AddLoadProgress(new ZeroLoadProgress(PlayerProgress));
        var curtain = new SceneObject(nameof(MatchCurtain)).AddComponent<MatchCurtain>();
        curtain.SceneObject.KeepAcrossScenes();
        curtain._view = Assets.Load<LoadingView>()!.SceneObject.Instantiate(curtain.SceneObject).GetComponent<LoadingView>()!;
        curtain._view.SetupLoadProgress(progress);
        curtain._progress = progress;
    }

    protected override void Update()
    {
        if (MainPlayer == null || !MainPlayer.Behaviour.Exists())
            return;

        _progress.AddLoadProgress(new CompletedLoadProgress(PlayerProgress));
        if (++_framesWithPlayer == HiddenFrames)
            _view.DismissWithAnimation(SceneObject.Destroy);
    }
}
