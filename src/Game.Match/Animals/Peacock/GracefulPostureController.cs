using Game.Match.Effects;
using Game.Match.Inventory;

namespace Game.Match.Animals;

/// <summary>Posture of a peacock with much health: all its cooldowns are shorter.</summary>
public sealed partial class GracefulPostureController : PostureController, ICooldownModifier
{
    [Field] private float _highHealthPercentage = 0.8f;

    /// <summary>Share by which cooldowns are shorter, from 0 to 1.</summary>
    [Field] private float _cooldownReduction = 0.5f;

    protected override PeacockPosture Posture => PeacockPosture.Graceful;

    protected override EffectType Effect => EffectType.Rage;

    public float GetCooldownReduction(InventorySlotType slot, int id) => IsActive ? _cooldownReduction : 0;

    public float ApplyCooldownReduction(InventorySlotType slot, int id, float cooldown) => cooldown - GetCooldownReduction(slot, id) * cooldown;

    protected override bool Suits(float health) => health >= _highHealthPercentage;
}
