using Engine.Physics;
using Game.Match.Health;
using Game.Match.Movement;

namespace Game.Match.Players;

/// <summary>Disables a player's body: while the player is knocked down, and for good after death.</summary>
/// <remarks>Must stand behind the components that still need the body when their player dies.</remarks>
[Reusable]
public sealed partial class PlayerClearOnDieController : Behaviour, IHealth
{
    /// <summary>Called when the player is knocked down.</summary>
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

    /// <summary>Switches between a solid body and a trigger. Other players walk through a trigger, which still notices them.</summary>
    private void EnableBehaviours(bool enable)
    {
        if (GetComponent<Rigidbody>() is { } body)
            body.IsKinematic = !enable;

        if (GetComponent<Collider>() is { } collider)
            collider.IsTrigger = !enable;
    }
}
