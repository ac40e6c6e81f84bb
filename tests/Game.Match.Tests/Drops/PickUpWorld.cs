using System.Numerics;
using Game.Match.Drops;
using Game.Match.Flow;
using Game.Match.Inventory;
using Game.Match.Pools;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Inventory;

namespace Game.Match.Tests.Drops;

/// <summary>A fighter, and things to pick up at its feet.</summary>
internal sealed class PickUpWorld(int clients = 0, bool host = false) : IDisposable
{
    /// <summary>The ticks until something is picked up, including the tick after it.</summary>
    public const int Collecting = 109;

    public FighterWorld Fighters { get; } = new(clients, host: host);

    public string Held => FighterWorld.Held(Fighters.Fighter);

    /// <summary>Places a skill at the fighter's feet or elsewhere.</summary>
    public DroppableController Place(string skill, SkillRarity rarity = SkillRarity.None, Vector3 at = default)
    {
        var profile = Fighters.New(skill, rarity);
        var placed = Fighters.Match.Server.Run(() =>
        {
            var droppable = GameCore.Instance!.SceneObjectFactory.Instantiate<DroppableController>(at, Quaternion.Identity);
            droppable.SetSkillProfile(profile, DropOrigin.Death, 0);
            ServerSpawnController.SpawnObject(droppable.SceneObject);
            return droppable;
        });
        return placed;
    }

    /// <summary>Counts the ticks until the condition is true; fails after 400 ticks.</summary>
    public int TicksUntil(Func<bool> isSo)
    {
        for (var ticks = 0; ticks < 400; ticks++)
        {
            if (isSo())
                return ticks;

            Fighters.Match.Ticks(1);
        }

        Assert.Fail("It never happens.");
        return 0;
    }

    public void Dispose() => Fighters.Dispose();
}
