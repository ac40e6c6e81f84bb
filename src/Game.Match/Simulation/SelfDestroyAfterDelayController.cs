namespace Game.Match.Simulation;

/// <summary>Destroys its object some seconds after it starts.</summary>
[Reusable]
public sealed partial class SelfDestroyAfterDelayController : Behaviour
{
    [Field] public float Delay { get; set; }

    /// <summary>Replaces the usual destruction of the object; null for the usual one.</summary>
    public Action<SceneObject>? Leave { get; set; }

    [Kept] private Action? _destroy;

    protected override void Start() => CallLater(Delay, _destroy ??= Finish);

    private void Finish()
    {
        if (Leave == null)
            SceneObject.Destroy();
        else
            Leave(SceneObject);
    }
}
