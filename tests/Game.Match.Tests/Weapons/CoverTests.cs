using System.Numerics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

/// <summary>Players who hide behind or in something.</summary>
public sealed class CoverTests
{
    private const InventorySlotType Pocket = InventorySlotType.FirstConsumable;

    [Fact]
    public void A_barrel_hides_its_player_and_takes_the_first_hit()
    {
        using var match = OpenMatch.Dedicated(delay: 0.1);
        match.Characters["Ben"] = "penguin";
        var (ann, ben) = (match.Join("Ann"), match.Join("Ben"));
        match.ServerSide.Run(() =>
        {
            foreach (var bot in GameCore.MatchReferee!.PlayersCollection.BotsInGame)
                bot.GetComponent<MovementController>()!.SyncWarp(new Vector3(-28, 0, 28));

            Place(ann, Vector3.Zero);
            Place(ben, new Vector3(0, 0, 5));
            Give(ann, GameCore.Config.SkillsConfig.GetSkillObject(SkillCategory.Consumable, SkillSubCategory.Barrel), SkillRarity.None);
            Give(ben, GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(SkillCategory.Bow), SkillRarity.Uncommon);
        });
        match.Wait(1);
        Assert.Equal(VisibilityStatus.Visible, SeenByBen());

        ann.Do(static input => input.UseConsumableInput(Pocket, Vector2.Zero));
        match.Wait(1);
        Assert.Equal(VisibilityStatus.Invisible, SeenByBen());
        Assert.False(On(match.ServerSide).GetComponent<GameInventoryController>()!.HasSkillInSlot(Pocket));

        ann.Run(1, 0);
        match.Wait(1);
        ann.Do(static input => input.StopMoveInput());
        match.Wait(0.5);
        Assert.True(ben.Seen["Ann"].X > 2);
        Assert.All([match.ServerSide, ann.Side, ben.Side], side => side.Run(() =>
            Assert.Single(Runtime.Current.Scenes.FindAll<BarrelController>(), barrel =>
                barrel.OwnerNetworkId == On(side).NetId && Vector3.Distance(barrel.Transform.Position, On(side).Transform.Position) < 0.5f)));

        var health = Health();
        Shoot();
        Assert.Equal(health, Health());
        Assert.Equal(VisibilityStatus.Visible, SeenByBen());

        Shoot();
        Assert.True(Health() < health);
        Assert.Empty(match.Errors);

        PlayerController On(MatchSide side) => side.Find(ann.Own!);

        int Health() => On(match.ServerSide).GetComponent<HealthController>()!.CurrentHealth;

        VisibilityStatus SeenByBen() => ben.Side.Run(() => On(ben.Side).GetComponent<VisibilityController>()!.IsVisibleBy(ben.Own!.GetComponent<VisibilityController>()));

        void Shoot()
        {
            var way = ben.Seen["Ann"] - ben.Seen["Ben"];
            ben.Do(input => input.ShootInput(Vector2.Normalize(new Vector2(way.X, way.Z)), InventorySlotType.FirstWeapon, canceled: false));
            match.Wait(3);
        }

        void Place(Visitor player, Vector3 place) => match.ServerSide.Find(player.Own!).GetComponent<MovementController>()!.SyncWarp(place);

        void Give(Visitor player, SkillObject skill, SkillRarity rarity) =>
            Assert.True(match.ServerSide.Find(player.Own!).GetComponent<GameInventoryController>()!.AddSkill(skill.GetSkillProfile(rarity)!, out _));
    }
}
