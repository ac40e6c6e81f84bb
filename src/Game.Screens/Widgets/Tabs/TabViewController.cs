using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>Base class of a page on a screen with tabs. It is set up once, and updated each time it shows.</summary>
public abstract class TabViewController<T> : ViewControllerImplementation<T> where T : TabView
{
    private bool _isSetup;

    /// <summary>Runs each time the page shows, except the first.</summary>
    protected abstract void UpdateView();

    /// <summary>Runs when the page shows for the first time.</summary>
    protected virtual void SetupView() => _isSetup = true;

    protected override void PresentImplementation()
    {
        base.PresentImplementation();
        if (_isSetup)
            UpdateView();
        else
            SetupView();
    }

    /// <summary>Does nothing: the screen around the pages handles the back key.</summary>
    protected override void BackPressedImplementation()
    {
    }
}
