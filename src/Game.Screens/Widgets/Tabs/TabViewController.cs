using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>The class behind one page of a screen with tabs: set up once, and brought up to date whenever it shows again.</summary>
public abstract class TabViewController<T> : ViewControllerImplementation<T> where T : TabView
{
    private bool _isSetup;

    /// <summary>Runs whenever the page shows again.</summary>
    protected abstract void UpdateView();

    /// <summary>Runs when the page first shows.</summary>
    protected virtual void SetupView() => _isSetup = true;

    protected override void PresentImplementation()
    {
        base.PresentImplementation();
        if (_isSetup)
            UpdateView();
        else
            SetupView();
    }

    /// <summary>What the back key does is up to the screen around the pages.</summary>
    protected override void BackPressedImplementation()
    {
    }
}
