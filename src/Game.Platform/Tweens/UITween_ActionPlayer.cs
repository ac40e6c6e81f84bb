/*
 * Runs a list of actions on its own element through one shared UITween_ActionExecution. The play
 * methods show an action's first frame and start it, and LateUpdate then advances those that are
 * playing. Actions are applied in list order, so where two change the same property, the later one
 * shows.
 */
namespace Game.Platform.Tweens;

/// <summary>Holds the animations of an element. Code starts them by name.</summary>
public sealed partial class UITween_ActionPlayer : Behaviour
{
    [Field] public List<UITween_Action> Actions { get; private set; } = [];

    /// <summary>Takes the pose of the element at its first use as the rest pose.</summary>
    public UITween_ActionExecution Execution => field ??= new UITween_ActionExecution(SceneObject);

    /// <summary>Starts all actions with this name.</summary>
    [Handler]
    public void PlayActionByName(string name)
    {
        foreach (var action in Actions)
        {
            // Names must match exactly, including case. An unknown name does nothing.
            if (action.Name == name)
                Play(action);
        }
    }

    [Handler]
    public void PlayActions()
    {
        foreach (var action in Actions)
            Play(action);
    }

    /// <summary>
    /// The index is the place in Actions; one out of range throws.
    /// </summary>
    [Handler] public void PlayActionByID(int index) => Play(Actions[index]);

    [Handler]
    public void StopActions()
    {
        foreach (var action in Actions)
            action.Stop();
    }

    [Handler]
    public void StopActionByName(string name)
    {
        foreach (var action in Actions)
        {
            if (action.Name == name)
                action.Stop();
        }
    }

    [Handler] public void StopActionByID(int index) => Actions[index].Stop();

    public void UpdateActions()
    {
        foreach (var action in Actions)
            Execution.UpdateAction(action);
    }

    /// <summary>
    /// Reading the property creates the execution, which fixes the rest pose before the first
    /// update.
    /// </summary>
    protected override void Awake() => _ = Execution;

    protected override void LateUpdate() => UpdateActions();

    private void Play(UITween_Action action)
    {
        // Renewed before SetFirstFrame, which already moves the element away from its present
        // pose.
        if (action.NewRestTransform)
            Execution.NewRestTransform(SceneObject);

        Execution.SetFirstFrame(action);
        action.Play();
    }
}
