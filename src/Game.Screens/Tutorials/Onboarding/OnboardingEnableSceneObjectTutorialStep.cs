namespace Game.Screens.Tutorials;

/// <summary>Shows or hides an object of the arena, at once or after a delay. The next step does not wait for it.</summary>
public sealed partial class OnboardingEnableSceneObjectTutorialStep : OnboardingTutorialStep
{
    private static readonly string[] Arenas = ["Arena", "Arena_PlayerGuide"];

    [Field] private bool _enable;
    [Field] private string _sceneObjectName = "";

    /// <summary>The delay in seconds; below 0 for none.</summary>
    [Field] private float _delay = -1;

    private Tween _tween;

    public override void Start()
    {
        base.Start();
        if (_delay >= 0)
            _tween = After(_delay, Switch);
        else
            Switch();

        Finished();
    }

    public override void FixedUpdate()
    {
    }

    public override void OnTutorialFinished() => _tween.Kill();

    private void Switch()
    {
        var arena = Arenas.Select(Runtime.Current.Scenes.FindObject).FirstOrDefault(static found => found.Exists());
        var part = arena.Exists() ? arena.GetComponentsInChildren<Transform>(includeInactive: true).FirstOrDefault(part => part.SceneObject.Name == _sceneObjectName) : null;
        if (part.Exists())
            part.SceneObject.SetActive(_enable);
    }
}
