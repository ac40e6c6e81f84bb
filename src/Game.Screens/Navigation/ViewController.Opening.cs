namespace Game.Screens.Navigation;

public abstract partial class ViewController
{
    /// <summary>Runs once when the screen is gone, no matter how it was closed.</summary>
    internal Action? WhenGone { get; set; }

    /// <summary>The root screen on which this one lies.</summary>
    internal ViewController Root => _parentViewController?.Root ?? this;

    /// <summary>The screen that has opened this one as a part of itself, such as a question. Both close together.</summary>
    internal ViewController? Opener { get; set; }

    /// <summary>Opens a screen on top of this one and of all others on it, like <see cref="Screens.Open"/>.</summary>
    /// <param name="model">The model of the screen.</param>
    /// <param name="setup">Prepares the screen before it shows.</param>
    protected Task<T?> Present<T>([Fits(typeof(IAbout<>))] object? model = null, Action<T>? setup = null) where T : ViewController, new() =>
        Screens.Open(model, setup, on: this);

    /// <summary>Closes and destroys the screen, with those that it has opened with <see cref="Present{T}"/>.</summary>
    /// <remarks>
    /// If the player has opened another screen meanwhile, this one closes after it. An answer that comes late must not close a page on which the
    /// player is just paying.
    /// </remarks>
    [Handler]
    protected void Close()
    {
        _closesLater = IsPresent && IsBelowOthers;
        if (!_closesLater)
            DismissViewController(static left => left.Destroy());
    }

    /// <summary>Shows the screen as the root.</summary>
    public void PresentAlone()
    {
        PresentImplementation();
        Wireframe.Adopt(this);
        AfterEnterImplementation();
    }

    /// <summary>Closes everything on top of a menu screen that is open on this one, and returns that screen; null if there is none.</summary>
    internal T? ReturnTo<T>() where T : ViewController
    {
        for (var (below, above) = (this, _presentedViewController); above != null; (below, above) = (above, above._presentedViewController))
        {
            if (below is not T open || open.View() is not MenuView)
                continue;

            above.DismissViewController(static left => left.Destroy());
            return open;
        }

        return null;
    }

    /// <summary>Whether a screen lies on top that neither this one nor its parts have opened.</summary>
    private bool IsBelowOthers
    {
        get
        {
            for (var above = _presentedViewController; above != null; above = above._presentedViewController)
            {
                if (!above.IsPartOf(this))
                    return true;
            }

            return false;
        }
    }

    /// <summary>Closes this screen and those below it that have waited for a screen on top to close.</summary>
    private void CloseWaiting()
    {
        for (ViewController? screen = this, below; screen != null; screen = below)
        {
            below = screen._parentViewController;
            if (screen._closesLater)
                screen.Close();
        }
    }

    private bool IsPartOf(ViewController other) => Opener is { } opener && (other.Parts.Contains(opener) || opener.IsPartOf(other));

    internal void TellGone()
    {
        var gone = WhenGone;
        WhenGone = null;
        Guard.Raise(gone);
    }
}
