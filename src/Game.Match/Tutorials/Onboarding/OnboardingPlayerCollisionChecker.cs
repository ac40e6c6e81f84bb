using Engine.Physics;

namespace Game.Match.Tutorials;

/// <summary>Follows the player, and reports the areas of the arena that they enter.</summary>
/// <remarks>Needs a rigid body, as two triggers without one do not notice each other.</remarks>
public sealed partial class OnboardingPlayerCollisionChecker : Behaviour, ITriggerStayListener
{
    private Transform? _followTransform;

    public event Action<SceneObject>? OnTriggerEnterCallback;
    public event Action<SceneObject>? OnTriggerExitCallback;
    public event Action<SceneObject>? OnTriggerStayCallback;

    public void Setup(Transform playerTransform) => _followTransform = playerTransform;

    public void OnTriggerEnter(Collider other) => OnTriggerEnterCallback?.Invoke(other.SceneObject);

    public void OnTriggerExit(Collider other) => OnTriggerExitCallback?.Invoke(other.SceneObject);

    public void OnTriggerStay(Collider other) => OnTriggerStayCallback?.Invoke(other.SceneObject);

    protected override void Update()
    {
        if (_followTransform.Exists())
            Transform.Position = _followTransform.Position;
    }
}
