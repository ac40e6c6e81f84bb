namespace Game.Platform.Objects;

/// <summary>Destroys its object at the start, or after a number of fixed steps.</summary>
public sealed partial class AutoDestroyerBehavior : Behaviour
{
    private int _ticksCounter;

    [Field] public bool UseDelay { get; set; }
    [Field] public int TicksDelay { get; set; }

    protected override void Start()
    {
        if (!UseDelay)
            SceneObject.Destroy();
    }

    protected override void FixedUpdate()
    {
        if (UseDelay && _ticksCounter++ == TicksDelay)
            SceneObject.Destroy();
    }
}
