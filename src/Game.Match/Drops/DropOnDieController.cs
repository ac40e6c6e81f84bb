using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Drops;

/// <summary>On the server, drops skills when its owner dies, and one more if the killer has a status for lucky drops.</summary>
[Reusable]
public sealed partial class DropOnDieController : GameBehaviour, IHealth
{
    [Dependency] private partial ConsumablesConfig Consumables { get; }

    [Field] private List<SkillDrop> _skillsToDrop = [];
    [Field] private int _randomConsumablesToDrop = 1;
    [Field] private RandomDropsConfig? _randomDropsConfig;

    private StatusBehaviour? _luckDropBehaviour;
    private PlayerController? _playerController;
    private HealthController? _health;
    private SceneObject? _attackerObject;
    private bool _hasLuckDrop;

    /// <summary>Raised for each dropped item before it is sent to clients.</summary>
    public event Action<DroppableController>? OnBeforeSpawnDroppable;

    public void OnGround(SceneObject? attacker)
    {
        if (GameCore.IsServer)
            Remember(attacker);
    }

    public void OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        if (!GameCore.IsServer)
            return;

        Remember(attacker);
        foreach (var drop in _skillsToDrop)
            DropSkillObject(drop.SkillObject, drop.Rarity, DropOrigin.Death);

        DropForLuck(killerWeapon);
        for (var i = 0; i < _randomConsumablesToDrop; i++)
            DropRandom(DropOrigin.Death);
    }

    /// <summary>Forgets the attacker, whose luck may have changed until the next fight.</summary>
    public void OnRevive() => (_attackerObject, _hasLuckDrop) = (null, false);

    public void DropSkillObject(SkillObject skillObject, SkillRarity rarity, DropOrigin origin)
    {
        if (skillObject.GetSharedProfile(rarity) is { } skill)
            DroppableSpawner.Drop(skill, Transform.Position, origin, beforeSpawn: OnBeforeSpawnDroppable);
        else
            Log.Error($"{Name} drops {skillObject.Name}, which does not exist as {rarity}.");
    }

    /// <summary>Drops one of every consumable in the game.</summary>
    public void DropAllConsumables()
    {
        foreach (var skill in Consumables.ConsumablesByRarity.Values.SelectMany(static skills => skills))
            DropSkillObject(skill, SkillRarity.None, DropOrigin.Death);
    }

    /// <summary>
    /// Removes skills of these categories from the list, but keeps the first
    /// few entries. With a limit of 0 there are no random consumables either.
    /// </summary>
    public void RemoveDropSkill(int limit, params ReadOnlySpan<SkillCategory> skillsCategories)
    {
        for (var i = _skillsToDrop.Count - 1; i >= limit; i--)
        {
            if (skillsCategories.Contains(_skillsToDrop[i].SkillObject.Category))
                _skillsToDrop.RemoveAt(i);
        }

        if (limit == 0)
            _randomConsumablesToDrop = 0;
    }

    public void ClearDrops() => _skillsToDrop.Clear();

    protected override void AwakeCallback()
    {
        _luckDropBehaviour = GameCore.Config.Load<StatusBehaviour>("LuckyDropStatusBehaviour");
        _playerController = GetComponent<PlayerController>();
        _health = GetComponent<HealthController>();
        if (_health.Exists())
            _health.OnDied += OnKilled;
    }

    /// <summary>Players who will respawn keep what others leave behind, but a lucky killer still gets something.</summary>
    private void OnKilled(SceneObject victim, SceneObject? killer, ChangeHealthOrigin weapon)
    {
        if (!GameCore.IsServer || _health!.IsReallyDead())
            return;

        Remember(killer);
        DropForLuck(weapon);
    }

    private void Remember(SceneObject? attacker)
    {
        _hasLuckDrop = HasLuckDrop(attacker);
        _attackerObject = attacker;
    }

    /// <summary>If the same attacker first knocked the owner down, the attacker's luck at that time decides.</summary>
    private bool HasLuckDrop(SceneObject? attacker)
    {
        if (_playerController.Exists() && _playerController.IsChild)
            return false;

        if (!attacker.Exists() || attacker == _attackerObject || attacker.GetComponent<StatusSystem>() is not { } status)
            return _hasLuckDrop;

        return attacker.GetComponent<PlayerController>() is not { IsChild: true }
            && _luckDropBehaviour.Exists() && status.HasBehaviourActive(_luckDropBehaviour.BehaviourKey);
    }

    private void DropForLuck(ChangeHealthOrigin weapon)
    {
        if (_attackerObject.Exists() && _hasLuckDrop && weapon != ChangeHealthOrigin.DamageMinion && !weapon.IsTrap())
            DropRandom(DropOrigin.LuckyDrop);
    }

    private void DropRandom(DropOrigin origin)
    {
        if (_randomDropsConfig.Exists() && _randomDropsConfig.GetRandomDrop() is ({ } skill, var rarity))
            DropSkillObject(skill, rarity, origin);
    }
}
