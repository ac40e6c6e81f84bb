/*
 * Checks the look of an animal around its death, in whole matches: a dead one shows no weapon, and
 * one that was killed under water is visible again after the respawn. Changes are made on the
 * server or on the player's own client, and the look is read from a client's renderers.
 */
using Engine.Rendering;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Flow;

namespace Game.Match.Tests.Players;

public sealed class DeathLookTests
{
    [Fact]
    public void A_dead_animal_has_empty_hands_whatever_it_meant_to_take_up_again()
    {
        using var match = OpenMatch.Dedicated();
        var ann = match.Join("ann");
        var bob = match.Join("bob");
        match.Wait(5);
        match.ServerSide.Run(() =>
        {
            var skills = GameCore.Config.SkillsConfig;
            var (subCategory, ability) = skills.GetSubcategories(SkillCategory.Bow)[0];
            // Arms Ann on the server, and the first look makes sure that Bob sees the bow.
            Assert.True(Own().GetComponent<GameInventoryController>()!.AddSkill(skills.GetSkillObject(SkillCategory.Bow, subCategory, ability).GetSkillProfile(SkillRarity.Rare)!, out _));
        });
        match.Wait(0.5);
        Assert.True(IsArmed());
        // Far more damage than an animal has health, and invincibility is bypassed, so that Ann
        // surely dies.
        match.ServerSide.Run(() => Own().GetComponent<HealthController>()!.TakeDamage(100_000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false));
        match.Wait(0.5);
        Assert.False(IsArmed());

        PlayerController Own() => match.ServerSide.Find(ann.Own!);

        bool IsArmed() => bob.Side.Run(() =>
        {
            var animal = bob.Side.Find(ann.Own!).GetComponent<PlayerRendererController>()!.Character!;
            // Asks for the weapons right before each look. A living animal shows them, while a
            // dead one has to keep its hands empty in spite of the request.
            animal.Weapons.ShowWeapons();
            return animal.Weapons.WeaponObj.GetComponentsInChildren<MeshRenderer>().Any(static part => part.Enabled);
        });
    }

    [Fact]
    public void Whoever_was_killed_while_he_dived_is_seen_after_his_respawn()
    {
        using var match = OpenMatch.Dedicated(gameMode: "deathmatch");
        var ann = match.Join("ann");
        match.Wait(5);
        var shown = ann.Own!.GetComponent<PlayerRendererController>()!;
        // The dive starts on Ann's own client, which is also the one that is looked at.
        ann.Side.Run(shown.StartUnderWater);
        match.Wait(1);
        Assert.False(IsSeen());

        match.Kill([match.ServerSide.Find(ann.Own!).SceneObject]);
        match.Wait(1);
        // Ends the dive while Ann is dead. Neither this nor the respawn may leave her model
        // switched off.
        ann.Side.Run(() => shown.StopUnderWater(isGoingToGround: false)); // he has no air left
        match.Wait(4);
        Assert.False(ann.Own.GetComponent<HealthController>()!.IsDead());
        Assert.True(IsSeen());

        bool IsSeen() => ann.Side.Run(() => shown.Character!.CharacterModel.GetComponent<Engine.Rendering.Renderer>()!.Enabled);
    }
}
