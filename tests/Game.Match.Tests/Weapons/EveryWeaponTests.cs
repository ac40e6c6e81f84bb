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

/// <summary>One match in which all animals come by and fire all they have at the same player.</summary>
public sealed class EveryWeaponTests : IDisposable
{
    private const float Distance = 3;
    private const double LongestFlight = 4;
    private const int MostShots = 15;
    private const double SecondsToLand = 5;

    private static readonly string[] Animals = ["frog", "lion", "cat", "elephant", "owl", "penguin", "crocodile", "rhino"];
    private static readonly InventorySlotType[] Slots = [InventorySlotType.FirstWeapon, InventorySlotType.SecondWeapon, InventorySlotType.ThirdWeapon];

    private readonly OpenMatch _match = OpenMatch.Dedicated(delay: 0.1);

    [Fact]
    public void Every_weapon_hurts_who_is_near_and_all_sides_agree()
    {
        var ben = _match.Join("Ben");
        _match.ServerSide.Run(static () =>
        {
            // It would come long before all have fired.
            foreach (var zone in Runtime.Current.Scenes.FindAll<RedZoneController>())
                zone.DamageModifier = 0;
        });

        var faults = new List<string>();
        foreach (var animal in Animals)
        {
            _match.Characters[animal] = animal;
            var shooter = _match.Join(animal);
            _match.Wait(SecondsToLand);
            _match.ServerSide.Run(static () =>
            {
                foreach (var bot in GameCore.MatchReferee!.PlayersCollection.BotsInGame)
                    Banish(bot);
            });
            foreach (var slot in Slots)
            {
                // Some throws come down by chance.
                for (var shots = 0; shots < MostShots && (shots == 0 || HealthOf(ben, _match.ServerSide) == MaxHealthOf(ben)); shots++)
                {
                    Prepare(shooter, ben, slot);
                    shooter.Do(input => input.AutoAimInput(slot));
                    for (var left = LongestFlight; left > 0 && HealthOf(ben, _match.ServerSide) == MaxHealthOf(ben); left -= 0.1)
                        _match.Wait(0.1);
                }

                _match.Wait(2);
                var harm = MaxHealthOf(ben) - HealthOf(ben, _match.ServerSide);
                if (harm <= 0)
                    faults.Add($"{animal}, {slot}: nobody was hurt");
                else if (HealthOf(ben, shooter.Side) != HealthOf(ben, _match.ServerSide) || HealthOf(ben, ben.Side) != HealthOf(ben, _match.ServerSide))
                    faults.Add($"{animal}, {slot}: the sides disagree");
            }

            // His animal stays behind, where nobody aims at it.
            _match.ServerSide.Run(() => Banish(_match.ServerSide.Find(shooter.Own!).SceneObject));
            _match.Wait(0.5);
            shooter.Leave();
            _match.Wait(0.5);
        }

        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Empty(_match.Errors);
    }

    public void Dispose() => _match.Dispose();

    private static void Banish(SceneObject player)
    {
        var movement = player.GetComponent<MovementController>()!;
        movement.SyncWarp(new Vector3(-28, 0, 28));
        movement.LockMovement(LockOrigin.Unknown, -1, int.MaxValue);
        player.GetComponent<GameInventoryController>()!.LockInventory(LockOrigin.Unknown, -1, int.MaxValue);
    }

    private static int HealthOf(Visitor player, MatchSide side) => side.Run(() => side.Find(player.Own!).GetComponent<HealthController>()!.CurrentHealth);

    private int MaxHealthOf(Visitor player) => _match.ServerSide.Run(() => _match.ServerSide.Find(player.Own!).GetComponent<HealthController>()!.MaxHealth);

    private void Prepare(Visitor shooter, Visitor target, InventorySlotType slot)
    {
        _match.ServerSide.Run(() =>
        {
            var inventory = _match.ServerSide.Find(shooter.Own!).GetComponent<GameInventoryController>()!;
            var weapon = GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(inventory.GetSupportedCategory(slot));
            Assert.True(inventory.AddSkill(weapon.GetSkillProfile(SkillRarity.Epic)!, out _));
            inventory.GetComponent<MovementController>()!.SyncWarp(Vector3.Zero);

            var health = _match.ServerSide.Find(target.Own!).GetComponent<HealthController>()!;
            health.HealPercent(100, ChangeHealthOrigin.HealConsumable, force: true);
            health.GetComponent<MovementController>()!.SyncWarp(new Vector3(0, 0, Distance));
        });
        _match.Wait(1);
    }
}
