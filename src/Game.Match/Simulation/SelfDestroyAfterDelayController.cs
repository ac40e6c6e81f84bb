namespace Game.Match.Simulation;

/// <summary>Destroys its object some seconds after it starts.</summary>
public sealed partial class SelfDestroyAfterDelayController : Behaviour
{
    [Field] public float Delay { get; set; }

    protected override void Start() => StartRoutine(DestroyLater());

    private IEnumerator<Wait> DestroyLater()
    {
        yield return Wait.Seconds(Delay);
        SceneObject.Destroy();
    }
}
