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
            Assert.True(Own().GetComponent<GameInventoryController>()!.AddSkill(skills.GetSkillObject(SkillCategory.Bow, subCategory, ability).GetSkillProfile(SkillRarity.Rare)!, out _));
        });
        match.Wait(0.5);
        Assert.True(IsArmed());
        match.ServerSide.Run(() => Own().GetComponent<HealthController>()!.TakeDamage(100_000, null, ChangeHealthOrigin.DamageRedZone, bypassInvincibility: true, isCritical: false));
        match.Wait(0.5);
        Assert.False(IsArmed());

        PlayerController Own() => match.ServerSide.Find(ann.Own!);

        bool IsArmed() => bob.Side.Run(() =>
        {
            var animal = bob.Side.Find(ann.Own!).GetComponent<PlayerRendererController>()!.Character!;
            animal.Weapons.ShowWeapons();
            return animal.Weapons.WeaponObj.GetComponentsInChildren<MeshRenderer>().Any(static part => part.Enabled);
        });
    }
}
