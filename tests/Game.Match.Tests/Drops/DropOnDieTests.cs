/*
 * Checks which droppables a dying character leaves, depending on the killer's luck, the kind of
 * damage and whether players respawn. Two foxes, a victim and a killer, stand in a world without
 * clients, and luck is a status put on the killer. The tests report a knockout or death on the
 * server. They then compare the origins of the droppables found in the scenes, joined by spaces.
 */
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;

namespace Game.Match.Tests.Drops;

/// <summary>The things that the game's own characters leave behind when they die.</summary>
public sealed class DropOnDieTests : IDisposable
{
    private readonly MatchWorld _world = new(clients: 0);
    private readonly DropOnDieController _victim;
    private readonly StatusSystem _killer;

    public DropOnDieTests()
    {
        // Both names are registered before the first spawn, since the foxes are spawned by name
        // and a death creates droppables.
        _world.Register("FoxController");
        _world.Register("DroppableController");
        _victim = _world.Spawn<DropOnDieController>("FoxController");
        _killer = _world.Spawn<StatusSystem>("FoxController");
        _world.Ticks(2);
    }

    /// <summary>
    /// Luck adds a drop for a kill with a bow, but not for one by a trap or a minion. The ordinary
    /// death drop comes in all four cases.
    /// </summary>
    [Theory]
    [InlineData(false, ChangeHealthOrigin.DamageBow, "Death")]
    [InlineData(true, ChangeHealthOrigin.DamageBow, "LuckyDrop Death")]
    [InlineData(true, ChangeHealthOrigin.DamageTrap, "Death")]
    [InlineData(true, ChangeHealthOrigin.DamageMinion, "Death")]
    public void The_lucky_win_more_by_their_own_hand(bool isLucky, ChangeHealthOrigin weapon, string dropped)
    {
        if (isLucky)
            MakeLucky();

        _world.Server.Run(() => _victim.OnDied(_killer.SceneObject, weapon));
        Assert.Equal(dropped, Dropped());
    }

    /// <summary>The killer's luck counts at the knockout, not at the death.</summary>
    [Fact]
    public void The_knock_down_decides_unless_another_finishes_it()
    {
        MakeLucky();
        _world.Server.Run(() =>
        {
            _victim.OnGround(_killer.SceneObject);
            // The luck is gone before the death is reported, so the lucky drop can only come from
            // what was noted at the knockout.
            _killer.Remove(Lucky);
            _victim.OnDied(_killer.SceneObject, ChangeHealthOrigin.DamageShotgun);
        });
        Assert.Equal("LuckyDrop Death", Dropped());
    }

    [Fact]
    public void Players_who_respawn_drop_something_for_lucky_killers_only()
    {
        MakeLucky();
        _world.Server.Run(() => GameCore.Instance!.CurrentRuleset.ShouldRespawn = true);
        Kill();
        // With respawning on, the ordinary death drop is missing and only the lucky one falls.
        Assert.Equal("LuckyDrop", Dropped());

        _world.Server.Run(() => _killer.Remove(Lucky));
        Kill();
        // The drop of the first kill still lies there. An unchanged list therefore means that the
        // second kill, made without luck, added nothing.
        Assert.Equal("LuckyDrop", Dropped());

        void Kill() => _world.Server.Run(() =>
        {
            var health = _victim.GetComponent<HealthController>()!;
            // The second kill needs a living victim, so each one starts with a revival. Damage
            // equal to full health, with invincibility bypassed, then kills in one blow.
            health.Revive(null);
            health.TakeDamage(health.MaxHealth, _killer.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        });
    }

    [Fact]
    public void Without_anything_to_drop_nothing_falls()
    {
        _world.Server.Run(() =>
        {
            // Once this entry is removed, the victim has nothing to leave. The death also has no
            // killer, so a null source must be accepted.
            _victim.RemoveDropSkill(0, SkillCategory.Consumable);
            _victim.OnDied(null, ChangeHealthOrigin.DamageRedZone);
        });
        Assert.Equal("", Dropped());
    }

    public void Dispose() => _world.Dispose();

    private static StatusBehaviour Lucky => Runtime.Current.Get<AssetDatabase>().Load<StatusBehaviour>("LuckyDropStatusBehaviour")!;

    private void MakeLucky() => _world.Server.Run(() => _killer.Add(Lucky, duration: null, source: null, attributes: null, EffectType.None));

    /// <summary>
    /// Counts what lies in the scenes at this moment, including drops from earlier deaths in the
    /// same test.
    /// </summary>
    private string Dropped() =>
        _world.Server.Run(static () => string.Join(' ', Runtime.Current.Scenes.FindAll<DroppableController>().Select(static drop => drop.DropOrigin)));
}
