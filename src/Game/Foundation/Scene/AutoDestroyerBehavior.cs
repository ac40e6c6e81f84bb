using Engine;

namespace Game.Foundation;

/// <summary>Destroys its object when it starts, or after a number of fixed steps.</summary>
public sealed partial class AutoDestroyerBehavior : Behaviour
{
    [Field] private bool _useDelay;
    [Field] private int _ticksDelay;
    private int _ticksCounter;

    protected override void Start()
    {
        if (!_useDelay)
            SceneObject.Destroy();
    }

    protected override void FixedUpdate()
    {
        if (_useDelay && _ticksCounter++ == _ticksDelay)
            SceneObject.Destroy();
    }
}
