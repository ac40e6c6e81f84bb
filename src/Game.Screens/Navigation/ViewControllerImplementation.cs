using Engine.Ui;

namespace Game.Screens.Navigation;

/// <summary>The logic of a screen with its view, a copy of the template that the class's <see cref="ScreenAttribute"/> names.</summary>
public abstract class ViewControllerImplementation<T> : ViewController where T : View
{
    /// <param name="isRoot">Others lie on the screen, and their scene is its own. Ceremonies stay in theirs.</param>
    protected ViewControllerImplementation(bool isRoot = false)
    {
        var scenes = Runtime.Current.Scenes;
        var scene = GetType().IsDefined(typeof(CeremonyAttribute), inherit: true) ? scenes.Active : isRoot ? Framework.Ground : Framework.RootScene;

        // What a view makes as it wakes, such as the land behind it, has to last as long as the view.
        ViewInstance = scenes.MakeIn(scene, () => ViewTemplates.Create<T>(this));
    }

    /// <summary>For a view that came with its scene.</summary>
    protected ViewControllerImplementation(T view) => (ViewInstance, view.Controller) = (view, this);

    /// <summary>Runs when the screen is destroyed, but not when it is dismissed for good.</summary>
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

    protected override void AfterEnterImplementation() => AfterEnter();
    protected override void AfterExitImplementation() => AfterExit();

    protected override void DismissImplementation()
    {
        IsPresent = false;
        EndMeasurement();
        DismissAttachedControllers();
        Dismiss();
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

/// <summary>A screen that needs no other one beneath it: the menus, a match, the loading screen.</summary>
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
