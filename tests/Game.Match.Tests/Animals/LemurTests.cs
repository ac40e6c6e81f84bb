/*
 * Checks the lemur's leaping special: whom it hits, where it lands, what stops it and when it may
 * be used again. Foes stand at fixed places around the lemur at the origin, so the order of hops
 * and the landing direction follow from their coordinates. The tests let the server simulate the
 * leap and then compare its results with the effects that the clients have shown.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class LemurTests
{
    [Theory]
    [InlineData(false, "", true)]
    [InlineData(true, "", true)]
    [InlineData(false, "stun", false)]
    [InlineData(false, "death", false)]
    public void It_hops_from_head_to_head(bool host, string what, bool arrives)
    {
        using var match = new SpecialMatch("Lemur", host, new Vector3(5, 0, 0), new Vector3(8, 0, 4), new Vector3(-9, 0, 9));
        Assert.True(match.Use());
        match.World.Ticks(15);
        // Fifteen ticks in, the first foe is already hit but the second is not, so a stun or death
        // here must spare the second. The third foe stays unhurt in all cases.
        match.Suffer(what);
        match.World.Ticks(45);
        Assert.Equal([true, arrives, false], match.AreHurt);
        if (arrives)
            Assert.True(Vector3.Distance(Vector3.Normalize(match.Position - new Vector3(5, 0, 0)), new Vector3(-0.6f, 0, -0.8f)) < 0.2f, $"From the second head over the first it comes down at {match.Position}.");

        // A full run shows three leaps, the last being the way down from the second head; a broken
        // one shows two.
        Assert.All(match.World.Clients, side => Assert.Equal(arrives ? 3 : 2, match.Shown(side).Count(static shown => shown.StartsWith("+Leap", StringComparison.Ordinal))));
        Assert.All(match.World.Clients, side => Assert.Contains($"{(arrives ? "-LemurSpecial" : "-Leap")} {match.Number<int>(NetworkDataType.Damage)}", match.Shown(side)));
        match.World.Ticks(40);
        match.AssertNothingLeft();
    }

    [Fact]
    public void It_hops_into_no_house()
    {
        using var match = new SpecialMatch("Lemur");
        match.OnServer(static () =>
        {
            var wall = new SceneObject("Wall") { Layer = 13 };
            wall.Transform.Position = new Vector3(2, 0, 0);
            wall.AddComponent<BoxCollider>().Size = new Vector3(0.34f, 6, 5);
        });
        Assert.True(match.Use());
        match.World.Ticks(40);
        // The wall is 0.34 thick around x = 2, so its near face is at 1.83 and the lemur must come
        // down before it.
        Assert.InRange(match.Position.X, 1, 2);
    }

    /// <summary>In teams, players lie on the ground at first, and guards die at once.</summary>
    [Theory]
    [InlineData(1, false)]
    [InlineData(2, false)]
    [InlineData(2, true)]
    public void Who_beats_somebody_may_go_again(int teamSize, bool isGuard)
    {
        using var match = SpecialMatch.InTheOpen("Lemur", host: false, static rules => rules.MaxOnGroundTimeInSeconds = 60, new Vector3(5, 0, 0), new Vector3(-5, 0, 0));
        foreach (var side in match.World.Sides)
        {
            side.Run(() =>
            {
                // With a team size of 2, the second foe becomes the first one's teammate, so a
                // beaten first foe can lie on the ground instead of dying.
                GameCore.TeamManager!.SetTeamSize(teamSize);
                GameCore.TeamManager.AddPlayerInTeam(GameCore.TeamManager.GetTeamId(match.Foes[0].NetId), match.Foes[1].NetId);
            });
        }

        Assert.True(match.Use());
        match.World.Ticks(50);
        // Still refused after 50 ticks, which shows that the later success comes from beating the
        // foe.
        Assert.False(match.Use());

        match.OnServer(() =>
        {
            if (isGuard)
                match.Foes[0].GetComponent<PlayerController>()!.SetupProfile(new PlayerProfile("", "guard", "guard", "", league: -1, mmr: -1, score: -1, charScore: -1, characterLevel: 0, stickerDeck: [], skinId: 0));

            match.Foes[0].TakeDamage(1_000_000, match.Animal.SceneObject, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false);
        });
        match.World.Ticks(10);
        // Both outcomes, lying on the ground and dying at once, must give the special back.
        Assert.Equal(teamSize > 1 && !isGuard, match.Foes[0].IsOnGround);
        Assert.True(match.Use());
    }
}
