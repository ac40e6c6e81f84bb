using System.Numerics;
using Game.Match.Animals;
using Game.Match.Bots;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Benchmarks.Match;

/// <summary>Aims its special at the target as soon as the target is within reach.</summary>
/// <remarks>It does not chase enemies for that, because its weapons have a longer range.</remarks>
/// <param name="reach">In world units; 0 for most of the special's own range.</param>
internal abstract partial class AimingMind(float reach = 0) : StrikingBotController
{
    private const float ShareOfRange = 0.85f;

    protected override float Reach => reach > 0 ? reach : ShareOfRange * Special.Get<float>(NetworkDataType.Range);

    protected override bool Hunts => false;

    protected override bool CheckUseSpecial() => !Special.IsNeeded && base.CheckUseSpecial();

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 10);
}

/// <summary>
/// Aims a throw or leap exactly at the target's distance. The area of effect is large enough to hit a target that keeps walking.
/// </summary>
internal abstract partial class LandingMind : AimingMind
{
    protected override bool CheckUseSpecial() => !Special.IsNeeded && Special.IsTargetWithin(Reach) && Special.IsReady;

    protected override void UseSpecial() =>
        Special.Press(Special.ToTarget, ticksWithoutAim: 10, push: Math.Clamp(Special.ToTarget.Length() / Special.Get<float>(NetworkDataType.Range), 0.1f, 1));
}

/// <summary>Uses its special around itself when an enemy is within the effect.</summary>
internal abstract partial class SurroundingMind(float shareOfRadius) : AimingMind
{
    protected override float Reach => shareOfRadius * Special.Get<float>(NetworkDataType.Radius);

    protected override bool CheckUseSpecial() => Special.IsTargetWithin(Reach) && Special.IsReady;
}

[PlaysToMeasure(CharacterEnum.Alpaca)] internal sealed partial class AlpacaMind : AimingMind;

[PlaysToMeasure(CharacterEnum.Frog)] internal sealed partial class FrogMind : AimingMind;

[PlaysToMeasure(CharacterEnum.Lemur)] internal sealed partial class LemurMind : AimingMind;

[PlaysToMeasure(CharacterEnum.Raccoon)] internal sealed partial class RaccoonMind() : AimingMind(reach: 5);

[PlaysToMeasure(CharacterEnum.Reindeer)] internal sealed partial class ReindeerMind : AimingMind;

[PlaysToMeasure(CharacterEnum.Rhino)] internal sealed partial class RhinoMind() : AimingMind(reach: 6);

[PlaysToMeasure(CharacterEnum.Capybara)] internal sealed partial class CapybaraMind : LandingMind;

[PlaysToMeasure(CharacterEnum.Octopus)] internal sealed partial class OctopusMind : LandingMind;

[PlaysToMeasure(CharacterEnum.Panther)] internal sealed partial class PantherMind : LandingMind;

[PlaysToMeasure(CharacterEnum.Polarbear)] internal sealed partial class PolarbearMind : LandingMind;

/// <summary>Throws a turret, whose range is longer than the throw.</summary>
[PlaysToMeasure(CharacterEnum.Bee)] internal sealed partial class BeeMind() : SurroundingMind(1);

[PlaysToMeasure(CharacterEnum.Orca)] internal sealed partial class OrcaMind() : SurroundingMind(0.9f);

/// <summary>Shoots from within its darkness at enemies that cannot see.</summary>
[PlaysToMeasure(CharacterEnum.Owl)] internal sealed partial class OwlMind() : SurroundingMind(0.9f);

/// <summary>Howls before a fight, while enemies are too far away to interrupt it.</summary>
[PlaysToMeasure(CharacterEnum.Wolf)]
internal sealed partial class WolfMind : PlayerBotController
{
    private const float Far = 14;
    private const float Near = 5;

    protected override bool CheckUseSpecial() => Special.IsTargetWithin(Far) && !Special.IsTargetWithin(Near) && Special.IsReady;

    protected override void UseSpecial() => Special.Press(Special.ToTarget, ticksWithoutAim: 0);
}

/// <summary>Opens its tail towards the enemy that shoots at it.</summary>
[PlaysToMeasure(CharacterEnum.Peacock)] internal sealed partial class PeacockMind : AimingMind;

/// <summary>Plants its quills below an enemy, and others on its way as traps.</summary>
[PlaysToMeasure(CharacterEnum.Echidna)]
internal sealed partial class EchidnaMind() : AimingMind(reach: 4)
{
    protected override bool CheckUseSpecial() => Special.IsReady && (!Memory.Target.Exists() || Special.IsTargetWithin(Reach));

    protected override void UseSpecial() => Special.Press(Memory.Target.Exists() ? Special.ToTarget : Special.Ahead, ticksWithoutAim: 10);
}

/// <summary>Sends its birds to the enemy, and calls them back to heal it.</summary>
[PlaysToMeasure(CharacterEnum.Hippo)]
internal sealed partial class HippoMind : LandingMind
{
    /// <summary>The push of the stick, from 0 to 1, with which the birds return to the hippo itself.</summary>
    private const float ReturnPush = 0.05f;

    private const float Hurt = 0.6f;

    private bool IsHealing => Health.CurrentHealthPercent < Hurt;

    protected override bool CheckUseSpecial() => IsHealing ? GetComponent<OxPeckerCommandController>() is { IsHome: false } && Special.IsReady : base.CheckUseSpecial();

    protected override void UseSpecial()
    {
        if (IsHealing)
            Special.Press(Vector2.UnitY, ticksWithoutAim: 0, push: ReturnPush);
        else
            base.UseSpecial();
    }
}

/// <summary>Holds the aim until its strike reaches the enemy.</summary>
[PlaysToMeasure(CharacterEnum.Snake)]
internal sealed partial class SnakeMind : AimingMind
{
    private const float DistanceBehindTarget = 1;

    protected override float Reach => Special.Get<float>(NetworkDataType.MaxValue) - DistanceBehindTarget;

    protected override void UseSpecial()
    {
        if (Inventory.GetSkillInSlot(InventorySlotType.Special) is not { SkillData: var strike })
            return;

        strike.Set(Math.Clamp(Special.ToTarget.Length() + DistanceBehindTarget, strike.Get<float>(NetworkDataType.MinValue), strike.Get<float>(NetworkDataType.MaxValue)), NetworkDataType.Range);
        Special.Press(Special.ToTarget, ticksWithoutAim: 30);
    }
}
