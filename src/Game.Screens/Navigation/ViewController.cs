using System.Text;
using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>The logic of a screen, and its node in the tree of screens: at most one screen lies on top of it, and any number are attached to it.</summary>
public abstract partial class ViewController : IViewController
{
    [Dependency] private partial ViewMetrics Metrics { get; }
    [Dependency] private partial IScreenWatch? Watch { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private readonly List<IViewController> _attachedViewControllers = [];
    private ViewController? _parentViewController;
    private ViewController? _presentedViewController;

    /// <summary>Whether the screen on top has hidden this one, which therefore appears anew when the other closes.</summary>
    private bool _triggerExitAnimation;

    /// <summary>Whether this screen closes once those on top have closed.</summary>
    private bool _closesLater;

    /// <summary>The name for analytics: GENERIC_POPUP for the class GenericPopupViewController.</summary>
    public virtual string ScreenName
    {
        get
        {
            var name = new StringBuilder();
            foreach (var letter in GetType().Name.Replace("ViewController", "", StringComparison.Ordinal))
                name.Append(char.IsUpper(letter) && name.Length > 0 ? "_" : "").Append(char.ToUpperInvariant(letter));

            return name.ToString();
        }
    }

    public virtual string ScreenId => HashOf(ScreenName).ToString(System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>The name of the screen that this one was opened from.</summary>
    public virtual string OriginalLocation => _parentViewController?.ScreenName ?? "Root";

    public abstract SceneObject? ViewSceneObject { get; }
    public abstract View? View();
    public abstract void Destroy();

    public bool IsPresentingViewController() => _presentedViewController != null;

    public IViewController GetTopMostViewController()
    {
        var top = this;
        while (top._presentedViewController is { } next)
            top = next;

        return top;
    }

    public void BackViewController() => BackPressedImplementation();

    /// <summary>Draws the screen again after <see cref="Hide"/>.</summary>
    public void Show() => (View() as CanvasView)?.Show();

    public void Hide() => (View() as CanvasView)?.Hide();

    /// <summary>Runs as the screen becomes visible.</summary>
    protected virtual void Present() =>
        Metrics.PresentViewController(View()!.GetType().Name);

    /// <summary>Runs once the screen has appeared, and again when a screen that covered it has closed.</summary>
    protected virtual void AfterEnter()
    {
    }

    protected virtual void Dismiss()
    {
    }

    /// <summary>Runs when another screen covers this one, and after this one has closed.</summary>
    protected virtual void AfterExit()
    {
    }

    /// <summary>Handles the back key on this screen: closes it, or goes to the page before.</summary>
    protected virtual void OnBackPressed()
    {
        if (Wireframe.CurrentViewController is NavigationViewController menus && menus.Page == this)
            menus.Back();
        else
            DismissViewController(static left => left.Destroy());
    }

    protected virtual void OnDismissChild(IViewController child) => child.Destroy();

    protected abstract void PresentImplementation();
    protected abstract void AfterEnterImplementation();
    protected abstract void AfterExitImplementation();
    protected abstract void DismissImplementation();
    protected abstract void BackPressedImplementation();

    /// <summary>True from the moment in which the screen appears until it is dismissed.</summary>
    private protected bool IsPresent { get; set; }

    /// <summary>The screen on top of this one.</summary>
    internal ViewController? PresentedViewController => _presentedViewController;

    /// <summary>Whether no other screen lies on top of this one, or of the one to which it is attached, and the loading screen does not show.</summary>
    internal bool IsFrontmost =>
        _presentedViewController == null && Wireframe.CurrentLoadingViewController == null && (_parentViewController is not { } whole || !whole._attachedViewControllers.Contains(this) || whole.IsFrontmost);

    /// <summary>This screen and those attached to it.</summary>
    internal IEnumerable<IViewController> Parts => _attachedViewControllers.Prepend(this);

    /// <summary>The unfolded part of this screen, or of one attached to it, that the back key closes first: the one on top.</summary>
    private protected IOpened? FindOpened() =>
        Parts.Select(static screen => screen.ViewSceneObject).Where(static view => view.Exists())
            .SelectMany(static view => view!.GetComponentsInChildren<IOpened>()).LastOrDefault(static part => part.IsOpen);

    /// <summary>Measures how long the screen takes to appear, until the result is disposed of. Null for screens that are not measured.</summary>
    private protected IDisposable? Measure() => Watch?.Follow(GetType());

    private protected void EndMeasurement() => Watch?.Leave(GetType());

    private static int HashOf(string text)
    {
        var hash = 2166136261;
        foreach (var letter in text)
            hash = unchecked((hash ^ letter) * 16777619);

        return unchecked((int)hash);
    }
}
