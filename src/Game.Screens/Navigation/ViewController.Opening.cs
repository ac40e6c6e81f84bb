namespace Game.Screens.Navigation;

public abstract partial class ViewController
{
    /// <summary>Runs once when the screen is gone, no matter how it was closed.</summary>
    internal Action? WhenGone { get; set; }

    /// <summary>The root screen on which this one lies.</summary>
    internal ViewController Root => _parentViewController?.Root ?? this;

    /// <summary>Opens a screen on top of this one and of all others on it, like <see cref="Screens.Open"/>.</summary>
    /// <param name="model">The model of the screen.</param>
    /// <param name="setup">Prepares the screen before it shows.</param>
    protected Task<T?> Present<T>([Fits(typeof(IAbout<>))] object? model = null, Action<T>? setup = null) where T : ViewController, new() =>
        Screens.Open(model, setup, on: this);

    /// <summary>Closes and destroys the screen.</summary>
    [Handler] protected void Close() => DismissViewController(static left => left.Destroy());

    /// <summary>Shows the screen as the root.</summary>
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
