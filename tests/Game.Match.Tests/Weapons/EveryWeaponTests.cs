using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Weapons;

/// <summary>One match in which animals come by and fire all they have at the same player.</summary>
public sealed class EveryWeaponTests
{
    private const float Distance = 3;
    private const double LongestFlight = 4;
    private const int MostShots = 15;
    private const double SecondsToLand = 5;

    private static readonly InventorySlotType[] Slots = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    [Theory]
    [InlineData("frog", "lion", "cat", "elephant", "owl", "penguin", "crocodile", "rhino")]
    [InlineData("buffalo", "shark", "crab", "snake", "zebra", "rabbit", "wolf")]
    public void Every_weapon_hurts_who_is_near_and_all_sides_agree(params string[] animals)
    {
        using var match = OpenMatch.Dedicated(delay: 0.1, animals: ["frog", .. animals]);
        var ben = match.Join("Ben");
        match.ServerSide.Run(static () =>
        {
            // It would come long before all have fired.
            foreach (var zone in Runtime.Current.Scenes.FindAll<RedZoneController>())
                zone.DamageModifier = 0;
        });

        var faults = new List<string>();
        foreach (var animal in animals)
        {
            match.Characters[animal] = animal;
            var shooter = match.Join(animal);
            match.Wait(SecondsToLand);
            match.ServerSide.Run(static () =>
            {
                foreach (var bot in GameCore.MatchReferee!.PlayersCollection.BotsInGame)
                    Banish(bot);
            });
            foreach (var slot in Slots)
            {
                // Some throws come down by chance.
                for (var shots = 0; shots < MostShots && (shots == 0 || HealthOf(ben, match.ServerSide) == MaxHealthOf(ben, match.ServerSide)); shots++)
                {
                    Prepare(match, shooter, ben, slot);
                    shooter.Do(input => input.AutoAimInput(slot));
                    for (var left = LongestFlight; left > 0 && HealthOf(ben, match.ServerSide) == MaxHealthOf(ben, match.ServerSide); left -= 0.1)
                        match.Wait(0.1);
                }

                match.Wait(2);
                var harm = MaxHealthOf(ben, match.ServerSide) - HealthOf(ben, match.ServerSide);
                if (harm <= 0)
                    faults.Add($"{animal}, {slot}: nobody was hurt");
                else if (!Agree(match, ben, shooter.Side))
                    faults.Add($"{animal}, {slot}: the sides disagree");
            }

            // His animal stays behind, where nobody aims at it.
            match.ServerSide.Run(() => Banish(match.ServerSide.Find(shooter.Own!).SceneObject));
            match.Wait(0.5);
            shooter.Leave();
            match.Wait(0.5);
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(match.Errors);
    }

    /// <summary>Poison goes on hurting while the news of it is under way.</summary>
    private static bool Agree(OpenMatch match, Visitor player, MatchSide other)
    {
        for (var tries = 0; tries < 5; tries++)
        {
            var health = HealthOf(player, match.ServerSide);
            if (HealthOf(player, other) == health && HealthOf(player, player.Side) == health)
                return true;

            match.Wait(0.15);
        }

        return false;
    }

    private static void Banish(SceneObject player)
    {
        var movement = player.GetComponent<MovementController>()!;
        movement.SyncWarp(new Vector3(-28, 0, 28));
        movement.LockMovement(LockOrigin.Unknown, -1, int.MaxValue);
        player.GetComponent<GameInventoryController>()!.LockInventory(LockOrigin.Unknown, -1, int.MaxValue);
    }

    private static int HealthOf(Visitor player, MatchSide side) => side.Run(() => side.Find(player.Own!).GetComponent<HealthController>()!.CurrentHealth);

    private static int MaxHealthOf(Visitor player, MatchSide side) => side.Run(() => side.Find(player.Own!).GetComponent<HealthController>()!.MaxHealth);

    private static void Prepare(OpenMatch match, Visitor shooter, Visitor target, InventorySlotType slot)
    {
        match.ServerSide.Run(() =>
        {
            var inventory = match.ServerSide.Find(shooter.Own!).GetComponent<GameInventoryController>()!;
            var weapon = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot));
            Assert.True(inventory.AddSkill(weapon.GetSkillProfile(SkillRarity.Epic)!, out _));
            inventory.GetComponent<MovementController>()!.SyncWarp(Vector3.Zero);

            var health = match.ServerSide.Find(target.Own!).GetComponent<HealthController>()!;
            health.HealPercent(100, ChangeHealthOrigin.HealConsumable, force: true);
            health.GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, Distance));
        });
        match.Wait(1);
    }
}
