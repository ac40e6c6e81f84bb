namespace Game.Screens.Navigation;

public abstract partial class ViewController
{
    /// <summary>Runs once when the screen is gone, whichever way it went.</summary>
    internal Action? WhenGone { get; set; }

    /// <summary>Opens a screen on top of all others, now or as soon as it may.</summary>
    /// <param name="model">What the screen is about.</param>
    protected void Present<T>(object? model = null) where T : ViewController, new()
    {
        var root = this;
        while (root._parentViewController is { } below)
            root = below;

        ViewControllerFactory.Open<T>(model, screen => ((ViewController)root.GetTopMostViewController())
            .PresentViewController(screen, triggerExitAnimation: false, triggerPresentAnimation: true, afterEnter: null));
    }

    /// <summary>Closes the screen for good.</summary>
    [Handler] protected void Close() => DismissViewController(static left => left.Destroy());

    /// <summary>Shows the screen without any other beneath it.</summary>
    public void PresentAlone()
    {
        PresentImplementation();
        BackKey.Listen(this);
        AfterEnterImplementation();
    }

    internal void TellGone()
    {
        var gone = WhenGone;
        WhenGone = null;
        gone?.Invoke();
    }
}
