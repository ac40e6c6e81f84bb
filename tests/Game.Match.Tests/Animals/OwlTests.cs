/*
 * Tests three traits of the owl: the darkness it spreads, the bonus on its first hit and the
 * glitter that shows the bonus is ready. The first two use a SpecialMatch with foes at fixed
 * places. The third needs players with a party and a chosen character, so it joins two of them to
 * an OpenMatch and looks through the owl player's own client.
 */
using System.Numerics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Skills;
using Game.Match.Tests.Flow;
using Game.Match.Tests.Specials;
using Game.Match.Visibility;

namespace Game.Match.Tests.Animals;

public sealed class OwlTests
{
    [Theory]
    [InlineData(false, "")]
    [InlineData(true, "")]
    [InlineData(false, "death")]
    public void Its_darkness_blinds_those_around_it_for_a_while(bool host, string what)
    {
        using var match = new SpecialMatch("Owl", host, new Vector3(4, 0, 0), new Vector3(9, 0, 0));
        Assert.True(match.Use());
        match.World.Ticks(20);
        Assert.Equal([true, false], AreBlind());
        match.Suffer(what);
        // Death must lift the blindness within 10 ticks, whereas the darkness may otherwise take
        // 80 more to pass.
        match.World.Ticks(what.Length > 0 ? 10 : 80);
        Assert.Equal([false, false], AreBlind());
        match.World.Ticks(20);
        match.AssertNothingLeft();

        IEnumerable<bool> AreBlind() => match.Foes.Select(static foe => foe.GetComponent<VisibilityController>()!.IsBlind);
    }

    /// <summary>The bonus counts only for the first hit after some time without a fight.</summary>
    [Fact]
    public void Its_first_hit_counts_more()
    {
        using var match = new SpecialMatch("Owl", foes: new Vector3(4, 0, 0));
        // The owl has to stay out of any fight for a while before its bonus is ready, and these
        // ticks supply that time.
        match.World.Ticks(150);
        var lost = new int[2];
        match.OnServer(() =>
        {
            // Both hits land in one server call, with no tick between them, so the bonus cannot
            // return. The first takes 300, one and a half times its 200, and the second just 200.
            for (var i = 0; i < 2; i++)
            {
                var before = match.Foes[0].CurrentHealth;
                var hit = new HitData(match.Animal.NetId, i + 1, 200, 0, Vector3.UnitX, Vector3.Zero, 0, SkillCategory.Bow, SkillSubCategory.BowWood, IsCritical: false, StatusShootArray: null);
                HitDelivery.Deliver(match.Foes[0].SceneObject, hit);
                lost[i] = before - match.Foes[0].CurrentHealth;
            }
        });
        Assert.Equal([300, 200], lost);
    }

    /// <summary>An owl that has been helped up waits anew for its critical hit.</summary>
    [Fact]
    public void Its_weapon_glitters_only_while_it_stands()
    {
        using var match = OpenMatch.Dedicated(gameMode: "trio");
        // Both players are in one party, so the owl has a teammate left when it is struck down and
        // is expected to lie on the ground.
        match.Parties["ann"] = match.Parties["cal"] = "friends";
        match.Characters["ann"] = "owl";
        var ann = match.Join("ann");
        match.Join("cal");
        match.Wait(13);
        Assert.True(Glitters());

        var owl = match.ServerSide.Find(ann.Own!).SceneObject;
        match.Kill([owl]);
        match.Wait(1);
        Assert.True(owl.GetComponent<HealthController>()!.IsOnGround);
        Assert.False(Glitters());

        // The effect is looked up on ann's side, while the kill happens on the server. The wait
        // after the kill gives the news time to reach her.
        bool Glitters() => ann.Side.Run(() => ann.Side.Find(ann.Own!).GetComponentsInChildren<PooledParticleSystem>().Any(static effect => effect is { Name: "Charge", IsPlaying: true }));
    }
}
