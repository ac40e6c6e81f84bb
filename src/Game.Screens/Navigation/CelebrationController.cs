using Game.Platform.Sound;

namespace Game.Screens.Navigation;

/// <summary>The class behind something that fills the screen for some seconds, or until the player taps.</summary>
public abstract partial class CelebrationController<TView> : ViewControllerImplementation<TView> where TView : CanvasView
{
    private double _beginning;

    /// <summary>How long it takes if nobody taps; infinite if it waits for that.</summary>
    protected abstract float Seconds { get; }

    /// <summary>How long taps do nothing, where nobody should miss what happens.</summary>
    protected virtual float SecondsToWatch => 0;

    /// <summary>What is heard as it begins.</summary>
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

    /// <summary>The player has tapped to go on, and did not wait for the end.</summary>
    public bool IsTapped { get; private set; }

    /// <summary>The player has seen enough.</summary>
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
        await GameTask.Delay(Seconds);
        if (ViewInstance.Exists())
            Close();
    }
}
