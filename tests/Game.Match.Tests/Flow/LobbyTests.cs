/*
 * Checks what players can do with landing places, stickers and team signs, and who gets to see it.
 * Input goes in on a player's side or directly on the server, Wait carries it through the
 * simulated network, and the result is read on the side that matters, often an opponent's. The
 * arena has no content, so tests about walking first build a navigation mesh on the server. Tests
 * of team signs use a hosted trio match, where server and player share one side.
 */
using System.Numerics;
using Engine.Navigation;
using Game.Match.Arena;
using Game.Match.Input;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Stickers;
using Game.Match.Teams;
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Tests.Flow;

public sealed class LobbyTests
{
    [Fact]
    public void Players_walk_to_where_they_want_to_land_and_everybody_sees_it()
    {
        // Joins and waits add up to ten seconds, so everything here happens within the lobby's
        // twenty.
        using var match = OpenMatch.Dedicated(lobbySeconds: 20);
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        match.ServerSide.Run(() =>
        {
            var builder = new NavigationMeshBuilder();
            builder.AddGround(new Vector2(-50), new Vector2(50));
            match.ServerSide.Runtime.Get<NavigationSystem>().Mesh = builder.Build();
        });
        IReadOnlyList<LandingPositionData> seen = [], guards = [];
        IReadOnlyList<LandingStickerData> stickers = [];
        // These handlers run on bob's side, so they record what another player is shown. Each
        // update replaces the one before.
        bob.Side.Run(() =>
        {
            var landing = bob.Side.Runtime.Get<LandingPositionHolder>().Behaviour!;
            landing.OnUpdatePlayerPosition += (players, others, _, _) => (seen, guards) = (players, others);
            landing.OnUpdatePlayerStickers += shown => stickers = shown;
        });

        var goal = new Vector3(30, 0, -24);
        ann.Do(input => input.LandingPositionInput(goal));
        ann.Do(input => input.LandingStickerInput("default_type0"));
        match.Wait(1);
        // The arena's nearest player point, (5, 0, 0), is about 34.7 from the goal. At most 32
        // therefore shows that ann has set off, and at least 10 that she walks instead of jumping
        // there.
        Assert.InRange(Vector3.Distance(ann.Own!.Transform.Position, goal), 10, 32);
        Assert.Equal("default_type0", Assert.Single(stickers).Type);

        match.Wait(5);
        Assert.Equal(goal, ann.Own.Transform.Position);
        Assert.Equal(goal, match.Referee.PlayersCollection.RealPlayersPool.Players[0].Transform.Position);
        // Ann's position must match exactly on her side and on the server, while the marker that
        // bob gets may be off by just under 1.1.
        Assert.Contains(seen, marker => Vector2.Distance(marker.Position, goal.ToVector2()) < 1.1f);
        Assert.Equal(match.Referee.PlayersCollection.GuardsInGame.Count, guards.Count);
        Assert.NotEmpty(guards);
    }

    [Fact]
    public void Whoever_wants_to_land_beyond_the_arena_lands_within_it()
    {
        using var match = OpenMatch.Dedicated(lobbySeconds: 20);
        var ann = match.Join("ann");
        match.ServerSide.Run(() =>
        {
            var builder = new NavigationMeshBuilder();
            builder.AddGround(new Vector2(-190), new Vector2(190));
            match.ServerSide.Runtime.Get<NavigationSystem>().Mesh = builder.Build();
        });
        var way = Array.Empty<Vector2>();
        ann.Side.Run(() => ann.Own!.GetComponent<LandingPositionPlayerController>()!.OnUpdatePath += path => way = path);
        // The square of 7.1e21 does not fit into a float, so a length computed from the raw goal
        // would be infinite. The path must still end at the edge of the ground, at z = -190.
        ann.Do(input => input.LandingPositionInput(new Vector3(0, 0, -7.1e21f)));
        match.Wait(1);
        Assert.Equal(new Vector2(0, -190), way[^1]);
    }

    [Fact]
    public void Only_what_is_meant_for_everybody_is_shown_to_opponents()
    {
        using var match = OpenMatch.Dedicated();
        var (ann, bob) = (match.Join("ann"), match.Join("bob"));
        ann.Do(input => input.StickerInput("help_team"));
        match.Wait(0.5);
        // Ann's own view proves that the sticker appeared at all; without it, bob's empty view
        // would prove nothing.
        Assert.Single(ann.Side.Runtime.Scenes.FindAll<StickerRenderer>());
        Assert.Empty(bob.Side.Runtime.Scenes.FindAll<StickerRenderer>());

        ann.Do(input => input.StickerInput("default_type0"));
        match.Wait(0.5);
        Assert.Single(bob.Side.Runtime.Scenes.FindAll<StickerRenderer>());
    }

    [Fact]
    public void Pointing_at_a_hidden_opponent_does_not_give_him_away()
    {
        var (match, ann) = OpenMatch.Hosted("ann", "trio");
        using var _ = match;
        var teams = match.Referee.TeamManager;
        var opponent = match.Referee.PlayersCollection.BotsInGame.First(bot => !teams.IsSameTeam(bot.GetComponent<PlayerController>()!.NetId, ann.Own!.NetId, strongOnly: true));
        match.ServerSide.Run(() => opponent.GetComponent<MovementController>()!.SyncWarp(new Vector3(30, 0, 30)));
        match.Wait(0.3);
        Assert.Equal(NotifyTeamType.Enemy, PointAtHim());

        match.ServerSide.Run(() => opponent.GetComponent<VisibilityController>()!.InjectConfiguration(new VisibilityConfig { Type = VisibilityType.Grass }));
        Assert.Equal(NotifyTeamType.Ground, PointAtHim());

        // Casts a ray straight down from ten above the opponent's place and returns the type of
        // the last sign in the list, since the sign from an earlier call may still exist.
        NotifyTeamType PointAtHim()
        {
            match.ServerSide.Run(() => ann.Own!.GetComponent<TeamInputController>()!.WorldRayInput(new Ray(new Vector3(30, 10, 30), -Vector3.UnitY)));
            match.Wait(0.3);
            return match.ServerSide.Run(() => SceneObjectContainer.GetSceneObjectsWithTag("TeamNotification")[^1].GetComponent<TeamNotificationController>()!.Type);
        }
    }

    [Fact]
    public void Nobody_buries_his_team_in_signs()
    {
        var (match, ann) = OpenMatch.Hosted("ann", "trio");
        using var _ = match;
        match.ServerSide.Run(() =>
        {
            // All 49 signs arrive within one call, with no time between them, and only the first,
            // at x = 1, remains. In the next test 0.3 seconds pass between two signs, and there
            // the later one remains.
            for (var x = 1; x < 50; x++)
                ann.Own!.GetComponent<TeamInputController>()!.CmdSendInput(new NotifyTeamInput(new Vector2(x, 0), NotifyTeamType.Ground));
        });
        match.Wait(0.3);
        Assert.Equal(1, Assert.Single(match.ServerSide.Run(() => SceneObjectContainer.GetSceneObjectsWithTag("TeamNotification").ToArray())).Transform.Position.X);
    }

    /// <summary>The player stands beside the last place.</summary>
    [Fact]
    public void A_team_sees_the_last_thing_that_a_member_points_out()
    {
        var (match, ann) = OpenMatch.Hosted("ann", "trio");
        using var _ = match;
        // Ann stands 1.5 from the second place and about 5.2 from the first.
        match.ServerSide.Run(() => ann.Own!.GetComponent<MovementController>()!.SyncWarp(new Vector3(25, 0, 28.5f)));
        for (var x = 20; x <= 25; x += 5)
        {
            match.ServerSide.Run(() => ann.Own!.GetComponent<TeamInputController>()!.WorldRayInput(new Ray(new Vector3(x, 10, 30), -Vector3.UnitY)));
            match.Wait(0.3);
        }

        var marker = Assert.Single(match.ServerSide.Run(() => SceneObjectContainer.GetSceneObjectsWithTag("TeamNotification").ToArray()));
        Assert.Equal(new Vector3(25, 0, 30), marker.Transform.Position);
        match.Wait(4);
        Assert.False(marker.Exists());
    }
}
