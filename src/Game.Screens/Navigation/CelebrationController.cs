using Game.Platform.Sound;

namespace Game.Screens.Navigation;

/// <summary>Base class of celebrations, which fill the screen for some seconds or until the player taps.</summary>
[HoldsOthers]
public abstract partial class CelebrationController<TView> : ViewControllerImplementation<TView> where TView : CanvasView
{
    /// <summary>Time in which the player notices that the celebration has closed by itself.</summary>
    private const float SecondsToNotice = 0.5f;

    private double _beginning;

    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>Seconds after which the celebration closes by itself; infinite if it waits for a tap.</summary>
    protected abstract float Seconds { get; }

    /// <summary>Seconds during which taps are ignored, so that the player sees the important part.</summary>
    protected virtual float SecondsToWatch => 0;

    /// <summary>The sound that plays as the celebration begins.</summary>
    protected virtual SoundType Sound => SoundType.OpenChestPrizeReveal;

    protected override void Present()
    {
        base.Present();
        _beginning = Runtime.Current.Time.Now;
        SoundsManager.Play(Sound, ViewInstance.SceneObject);
    }

    protected override void AfterEnter()
    {
        base.AfterEnter();
        if (float.IsFinite(Seconds))
            End().Forget();
    }

    protected override void OnBackPressed() => Leave();

    /// <summary>Whether the player has closed the celebration with a tap before it ended by itself.</summary>
    public bool IsTapped { get; private set; }

    /// <summary>Runs when the player taps to go on.</summary>
    protected virtual void OnSkip() => Close();

    [Handler]
    private void Skip()
    {
        IsTapped = true;
        Leave();
    }

    private void Leave()
    {
        if (Runtime.Current.Time.Now >= _beginning + SecondsToWatch)
            OnSkip();
    }

    private async Task End()
    {
        // After a lost connection, the server may answer while the loading screen still covers the menus.
        if (Wireframe.CurrentLoadingViewController != null)
            await GameTask.Until(() => Wireframe.CurrentLoadingViewController == null);

        await GameTask.Delay(Seconds);
        if (!ViewInstance.Exists())
            return;

        // A tap that comes a moment too late is meant for the celebration, and must not hit a button behind it.
        using var block = InputBlock.OutsideMatches();
        Close();
        await GameTask.Delay(SecondsToNotice);
    }
}
