using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>The logic of a screen, with its view: a copy of the template that the class's <see cref="ScreenAttribute"/> names.</summary>
public abstract class ViewControllerImplementation<T> : ViewController where T : View
{
    /// <param name="isRoot">Whether the screen is a root, and brings its own scene for the others. Ceremonies stay in theirs.</param>
    protected ViewControllerImplementation(bool isRoot = false)
    {
        var scenes = Runtime.Current.Scenes;
        var scene = GetType().IsDefined(typeof(CeremonyAttribute), inherit: true) ? scenes.Active : isRoot ? Framework.Ground : Framework.RootScene;

        // Objects that a view creates as it awakes, such as the landscape behind it, are made in the same scene and last as long as the view.
        ViewInstance = scenes.MakeIn(scene, () => ViewTemplates.Create<T>(this));
    }

    /// <summary>Takes over a view that was loaded with its scene.</summary>
    protected ViewControllerImplementation(T view) => (ViewInstance, view.Controller) = (view, this);

    /// <summary>Runs when the screen is destroyed, but not after <c>DismissAndDestroy</c>.</summary>
    public Action? OnDestroyCallback { get; set; }

    public override SceneObject? ViewSceneObject => ViewInstance.Exists() ? ViewInstance.SceneObject : null;

    protected T ViewInstance { get; }

    public override View? View() => ViewInstance;

    public void RemoveOnDestroyListener() => OnDestroyCallback = null;

    public override void Destroy()
    {
        IsPresent = false;
        PresentedViewController?.Destroy();
        if (ViewInstance.Exists())
            ViewInstance.SceneObject.Destroy();

        OnDestroyCallback?.Invoke();
        TellGone();
    }

    protected override void PresentImplementation()
    {
        using var measurement = Measure();
        IsPresent = true;
        SetActive(true);
        Present();
    }

    protected override void AfterEnterImplementation() => Guard.Run(AfterEnter);
    protected override void AfterExitImplementation() => Guard.Run(AfterExit);

    protected override void DismissImplementation()
    {
        IsPresent = false;
        EndMeasurement();
        DismissAttachedControllers();
        Guard.Run(Dismiss);
        SetActive(false);
    }

    protected override void BackPressedImplementation()
    {
        if (PresentedViewController is { } above)
            above.BackViewController();
        else if (FindOpened() is var opened && opened.Exists())
            opened.Close();
        else
            OnBackPressed();
    }

    private void SetActive(bool active)
    {
        if (ViewInstance.Exists())
            ViewInstance.SceneObject.SetActive(active);
    }
}

/// <summary>A root screen: the menus, a match, the loading screen.</summary>
public abstract class SceneViewControllerImplementation<T> : ViewControllerImplementation<T>, ISceneViewController where T : View
{
    protected SceneViewControllerImplementation()
        : base(isRoot: true)
    {
    }

    protected SceneViewControllerImplementation(T view)
        : base(view)
    {
    }

    public void PresentVcRoot() => PresentImplementation();
}
