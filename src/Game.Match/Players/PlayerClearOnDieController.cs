using Engine.Physics;
using Game.Match.Health;
using Game.Match.Movement;

namespace Game.Match.Players;

/// <summary>Takes a player's body out of everyone's way: for good when he dies, and while he lies on the ground.</summary>
/// <remarks>Put it behind the components that still need the body when their player dies.</remarks>
[Reusable]
public sealed partial class PlayerClearOnDieController : Behaviour, IHealth
{
    /// <summary>Knocked down.</summary>
    public void OnGround(SceneObject? attacker) => EnableBehaviours(false);

    public void OnRevive() => EnableBehaviours(true);

    public void OnRespawn() => EnableBehaviours(true);

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        Remove(GetComponent<MovementEntityInterpolationController>());
        Remove(GetComponent<MovementController>());
        Remove(GetComponent<Rigidbody>());
        Remove(GetComponent<Collider>());
    }

    private static void Remove(Component? component)
    {
        if (component.Exists())
            component.Destroy();
    }

    /// <summary>Others walk through who lies on the ground, and are noticed by him.</summary>
    private void EnableBehaviours(bool enable)
    {
        if (GetComponent<Rigidbody>() is { } body)
            body.IsKinematic = !enable;

        if (GetComponent<Collider>() is { } collider)
            collider.IsTrigger = !enable;
    }
}
