namespace Game.Screens.Navigation;

public abstract partial class ViewController
{
    /// <summary>Runs once when the screen is gone, whichever way it went.</summary>
    internal Action? WhenGone { get; set; }

    /// <summary>The screen below all on which this one lies.</summary>
    internal ViewController Root => _parentViewController?.Root ?? this;

    /// <summary>Opens a screen on top of this one and all others on it, in the way of <see cref="Screens.Open"/>.</summary>
    /// <param name="model">What the screen is about.</param>
    /// <param name="setup">Fills the screen in before it shows.</param>
    protected Task<T?> Present<T>([Fits(typeof(IAbout<>))] object? model = null, Action<T>? setup = null) where T : ViewController, new() =>
        Screens.Open(model, setup, on: this);

    /// <summary>Closes the screen for good.</summary>
    [Handler] protected void Close() => DismissViewController(static left => left.Destroy());

    /// <summary>Shows the screen without any other beneath it.</summary>
    public void PresentAlone()
    {
        PresentImplementation();
        Wireframe.Adopt(this);
        AfterEnterImplementation();
    }

    internal void TellGone()
    {
        var gone = WhenGone;
        WhenGone = null;
        gone?.Invoke();
    }
}
