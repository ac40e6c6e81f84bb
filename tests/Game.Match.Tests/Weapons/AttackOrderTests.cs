/*
 * Reads the declared execution order of the attack classes by reflection, without running a match.
 */
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

/// <summary>An attack that runs before the players' movement would hit at their old places.</summary>
public sealed class AttackOrderTests
{
    [Theory]
    [InlineData(typeof(ProjectileController))]
    [InlineData(typeof(BombProjectileController))]
    [InlineData(typeof(TimeBombInflictDamageController))]
    [InlineData(typeof(MeleeAttackController))]
    public void Attacks_follow_movement(Type attack)
    {
        // The interface map finds the implementing method even if it is explicit or inherited.
        // Index 0 takes the first method of the interface.
        var method = attack.GetInterfaceMap(typeof(IGameFixedUpdateObserver)).TargetMethods[0];
        var order = (ExecutionDependencyAttribute?)Attribute.GetCustomAttribute(method, typeof(ExecutionDependencyAttribute), inherit: true);
        // A missing attribute becomes an empty list, so the assertion fails with a clear message
        // instead of a null error.
        Assert.Contains(typeof(MovementController), order?.Dependencies ?? []);
    }
}
