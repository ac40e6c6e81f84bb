/*
 * Records hits instead of losing health: TakeDamage accepts each one and adds a line to Damage,
 * while IsDead and IsOnGround stay false even after KnockDown.
 */
using Engine;
using Game.Match.Health;

namespace Game.Tests.Match.Core;

/// <summary>Health that a test decides.</summary>
public sealed partial class Patient : HealthController
{
    public List<string> Damage { get; } = [];

    public override bool IsOnGround => false;

    public override bool IsDead() => false;

    public override bool TakeDamage(int damage, SceneObject? attackerObj, ChangeHealthOrigin origin, bool bypassInvincibility, bool isCritical)
    {
        // A missing attacker is written as "nobody", as in "5 Unknown from nobody".
        Damage.Add($"{damage} {origin} from {(attackerObj.Exists() ? attackerObj.Name : "nobody")}");
        return true;
    }

    public void KnockDown() => RaiseOnGround(null, ChangeHealthOrigin.Unknown);

    public void Revive() => RaiseOnRevive();
}
