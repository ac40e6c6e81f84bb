using Engine.Physics;

namespace Game.Match.Tutorials;

/// <summary>Goes along with the player and tells into which parts of the arena he comes.</summary>
/// <remarks>Two triggers notice each other only if one of them has a body.</remarks>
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
