using Game.Match.Effects;
using Game.Match.Inventory;

namespace Game.Match.Animals;

/// <summary>An unruffled peacock is quick with everything that it does.</summary>
public sealed partial class GracefulPostureController : PostureController, ICooldownModifier
{
    [Field] private float _highHealthPercentage = 0.8f;

    /// <summary>The share that it is spared.</summary>
    [Field] private float _cooldownReduction = 0.5f;

    protected override PeacockPosture Posture => PeacockPosture.Graceful;

    protected override EffectType Effect => EffectType.Rage;

    public float GetCooldownReduction(InventorySlotType slot, int id) => IsActive ? _cooldownReduction : 0;

    public float ApplyCooldownReduction(InventorySlotType slot, int id, float cooldown) => cooldown - GetCooldownReduction(slot, id) * cooldown;

    protected override bool Suits(float health) => health >= _highHealthPercentage;
}
