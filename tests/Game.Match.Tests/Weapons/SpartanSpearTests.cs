/*
 * Tests the spear attack that strikes in several waves: their order and delay, the status they
 * pass on, how a client sees them on a slow line, how they share the range and how far they push.
 * The tests let a crocodile take up the weapon in a SpecialMatch, wait ten ticks, shoot and then
 * watch the ticks that follow. Small components attached beforehand alter the push or count the
 * waves.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Status;
using Game.Match.Tests.Specials;
using Game.Match.Weapons;

namespace Game.Match.Tests.Weapons;

public sealed class SpartanSpearTests
{
    private const InventorySlotType Spear = InventorySlotType.FirstWeapon;

    [Fact]
    public void Waves_strike_one_after_the_other_after_a_warning_and_bring_the_poison_of_the_weapon()
    {
        // The foes stand in line along X: the first two are within reach of different waves, while
        // the third at 12 is beyond the last.
        using var match = SpecialMatch.InTheOpen("Crocodile", host: false, static _ => { }, new Vector3(1.8f, 0, 0), new Vector3(6.5f, 0, 0), new Vector3(12, 0, 0));
        match.TakeUpWeapon(Spear);
        // The status must be with the provider before the shot. Its -2 is the value that PaceOf
        // has to show for the struck foes at the end.
        match.OnServer(() => match.Of<StatusShootProvider>().AddStatusToShoot(
            GameCore.Config.Load<StatusBehaviour>("SlowDownStatusBehaviour")!, 100, match.Animal.NetId, StatusAttributes.Of(-2), EffectType.None, VisualEffectWeapon.None));
        match.World.Ticks(10);
        Assert.True(match.Shoot(Spear));
        var struckAt = new int[3];
        // Counting starts at 1 because 0 in struckAt means not hurt yet; the check for 0 also
        // keeps the first tick and ignores later ones.
        for (var tick = 1; tick <= 30; tick++)
        {
            match.World.Ticks(1);
            for (var i = 0; i < struckAt.Length; i++)
            {
                if (struckAt[i] == 0 && match.AreHurt.ElementAt(i))
                    struckAt[i] = tick;
            }
        }

        // The first two must be hurt exactly six ticks apart and the third not at all, so [9, 15,
        // 0] would pass and [9, 14, 0] would not.
        Assert.True(struckAt is [> 0, > 0, 0] && struckAt[1] - struckAt[0] is 6, string.Join(", ", struckAt));
        Assert.Equal([-2, -2, 0], match.Foes.Select(match.PaceOf));
    }

    /// <summary>On a bad line, some waves have struck before players learn of them.</summary>
    [Fact]
    public void All_waves_are_seen_after_a_late_message()
    {
        using var match = SpecialMatch.InTheOpen("Crocodile", host: false, delay: 0.35, static _ => { });
        match.TakeUpWeapon(Spear);
        match.World.Ticks(10);
        // The component goes onto the loaded asset, before the shot, so that the spears which this
        // client creates from it carry a counter from the start.
        match.World.Clients[1].Run(static () => Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("SpartanSpearController")!.AddComponent<WaveCount>());
        Assert.True(match.Shoot(Spear));
        var seen = 0;
        // The highest count is kept because the spears may be gone by the last tick, and
        // FirstOrDefault then gives 0.
        match.World.Ticks(30, () => seen = Math.Max(seen, match.World.Clients[1].Run(static () => Runtime.Current.Scenes.FindAll<WaveCount>().Select(static spears => spears.Seen).FirstOrDefault())));
        Assert.Equal(3, seen);
    }

    /// <summary>Upgrades of the range are much smaller than a wave.</summary>
    [Fact]
    public void The_waves_share_the_whole_range()
    {
        using var match = SpecialMatch.InTheOpen("Crocodile", host: false, static _ => { });
        match.TakeUpWeapon(Spear);
        match.World.Ticks(10);
        Assert.True(match.Shoot(Spear));
        // After 8 ticks the controller must still exist, since Single fails when it has already
        // gone.
        match.World.Ticks(8);
        var spears = Assert.Single(match.OnServer(static () => Runtime.Current.Scenes.FindAll<SpartanSpearController>())).Properties;
        Assert.Equal(spears.Range, spears.WaveSize * spears.TotalWaves, 0.01f);
    }

    /// <summary>
    /// The margin of half a unit keeps small differences between two runs from passing as an effect
    /// of the item.
    /// </summary>
    [Fact]
    public void An_item_lets_them_push_farther() => Assert.True(Push(isWorn: true) > Push(isWorn: false) + 0.5f);

    /// <summary>
    /// Returns where the foe, who starts at x = 1.8, stands 40 ticks after the shot. The item has
    /// to be on the animal before the shot is fired.
    /// </summary>
    private static float Push(bool isWorn)
    {
        using var match = SpecialMatch.InTheOpen("Crocodile", host: false, static _ => { }, new Vector3(1.8f, 0, 0));
        match.TakeUpWeapon(Spear);
        if (isWorn)
            match.OnServer(() => match.Animal.SceneObject.AddComponent<Wind>());

        match.World.Ticks(10);
        Assert.True(match.Shoot(Spear));
        match.World.Ticks(40);
        return match.Foes[0].Transform.Position.X;
    }

    private sealed class Wind : Behaviour, ISkillTrailKnockback
    {
        public int KnockbackStrength => 20;

        public bool IsActive(SkillCategory skillCategory) => skillCategory == SkillCategory.Spear;
    }

    private sealed class WaveCount : Behaviour, IWave
    {
        public int Seen { get; private set; }

        /// <summary>
        /// Counts calls and ignores the number, so a wave that was reported twice would show as one
        /// too many.
        /// </summary>
        public void OnWave(int wave) => Seen++;
    }
}
