using Game.Match.Abilities;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Lets something fall out of the pockets of whomever its player hits, once in a while.</summary>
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
        if (_pockets.Count == 0)
            return;

        _nextTick = Tick + ToTicksFromSeconds(_cooldown);
        _player.ServerNotifyStartCooldownBar(_cooldown);
        victim.NotifyEffect(EffectType.RaccoonSteal, 0, shouldStop: false);
        if (PrimalInstinct.IsAwake(SceneObject))
        {
            foreach (var thing in _pockets)
                Take(inventory, thing);
        }
        else
            Take(inventory, _pockets[GameCore.GameRandom.Next(_pockets.Count)]);
    }

    protected override void AwakeCallback() => _player = GetComponent<PlayerController>()!;

    private void Take(GameInventoryController victim, (InventorySlotType Slot, SkillProfile Skill) thing)
    {
        victim.RemoveSkillInSlot(thing.Slot, DropOrigin.Steal);
        victim.DropSkill(thing.Skill, isDead: false, DropOrigin.Steal, NetId);
    }
}
