/*
 * Reacts on the server to damage that the raccoon itself, not a minion, deals to a player outside
 * a barrel. It lists the victim's med-kits and consumables, then removes random entries from the
 * inventory and drops them as items. One entry goes per theft, or the whole list while the primal
 * instinct is awake, and a cooldown follows.
 */
using Game.Match.Abilities;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Passive of the raccoon: from time to time, a player whom it hits drops a med-kit or consumable.</summary>
public sealed partial class StickyFingersController : GameNetworkBehaviour, IAttacker
{
    /// <summary>Seconds from one theft to the next.</summary>
    [Field] private float _cooldown = 9;

    private readonly List<(InventorySlotType Slot, SkillProfile Skill)> _pockets = [];
    private PlayerController _player = null!;
    private int _nextTick;

    public void OnCauseDamage(AttackerCauseDamageData data)
    {
        if (!IsServer || Tick < _nextTick || data.IsFromMinion
            || !data.ObjectReceivingDamage.Exists() || data.ObjectReceivingDamage.GetComponent<PlayerController>() is not { } victim
            || AbilitySystemUtils.IsInsideBarrel(victim) || victim.GetComponent<GameInventoryController>() is not { } inventory)
            return;

        _pockets.Clear();
        inventory.GetAvailableMedkits(_pockets);
        inventory.GetAvailableConsumables(_pockets);
        // Returns before the cooldown is set, so a hit on a player with nothing to steal does not
        // use up the theft.
        if (_pockets.Count == 0)
            return;

        _nextTick = Tick + ToTicksFromSeconds(_cooldown);
        // The count is read once, before Steal shortens the list. With three entries and the
        // instinct awake, the draws are from 3, 2 and 1.
        for (var count = PrimalInstinct.IsAwake(SceneObject) ? _pockets.Count : 1; count > 0; count--)
            Steal(inventory, GameCore.GameRandom.Next(_pockets.Count));

        victim.NotifyEffect(EffectType.RaccoonSteal, 0, shouldStop: false);
        _player.ServerNotifyStartCooldownBar(_cooldown);
    }

    protected override void AwakeCallback() => _player = GetComponent<PlayerController>()!;

    private void Steal(GameInventoryController from, int pocket)
    {
        var (slot, skill) = _pockets[pocket];
        _pockets.RemoveAt(pocket);
        from.RemoveSkillInSlot(slot, DropOrigin.Steal);
        from.DropSkill(skill, isDead: false, DropOrigin.Steal, NetId);
    }
}
