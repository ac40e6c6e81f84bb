/*
 * Checks that a character with an obstacle pass walks through a wall on the pass layer, and that
 * one without it is stopped. Each test switches the pass on the server, lets a few ticks go by,
 * steers along x and then judges by the position which side of the wall the character reached.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Status;

namespace Game.Match.Tests.Movement;

public sealed class ObstaclePassTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_may_pass_walks_through_low_obstacles_on_both_sides(bool mayPass)
    {
        using var match = new MovementMatch(players: 1, arena: BuildWall);
        var character = match.Characters[0];
        var pass = character.GetComponent<ObstaclePassPlayerController>()!;
        if (mayPass)
            match.World.Server.Run(pass.StartPlayerObstaclePass);

        match.World.Ticks(5);
        Walk(Vector2.UnitX);
        // The wall covers x from -25.5 to -24.5, so only a character that went through it gets
        // beyond -24.
        Assert.Equal(mayPass, character.Transform.Position.X > -24);
        Assert.Equal(character.Transform.Position.X, match.World.Clients[0].Find(character).Transform.Position.X, 0.05f);

        // After the pass has ended, the wall also stops the character from the other side.
        match.World.Server.Run(pass.StopPlayerObstaclePass);
        match.World.Ticks(5);
        Walk(-Vector2.UnitX);
        // Whoever passed is now held on the far side, above -24.5. Whoever was stopped earlier
        // walks away from the wall, to below -26.
        Assert.Equal(mayPass, character.Transform.Position.X > -26);

        void Walk(Vector2 direction)
        {
            match.World.Ticks(50, () => match.Steer(0, direction));
            match.Steer(0, null);
            // The character comes to rest first, so that the client's position can catch up with
            // the server's.
            match.World.Ticks(10);
        }
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_comes_back_to_life_may_pass_unless_that_ended_meanwhile(bool ends)
    {
        using var match = new MovementMatch(players: 1, arena: BuildWall);
        var pass = match.Characters[0].GetComponent<ObstaclePassPlayerController>()!;
        match.World.Server.Run(() =>
        {
            pass.StartPlayerObstaclePass();
            // Death comes while the pass is active. Reviving has to bring it back, unless it was
            // stopped in between.
            pass.OnDied(attacker: null, ChangeHealthOrigin.DamageBow);
            if (ends)
                pass.StopPlayerObstaclePass();

            pass.OnRevive();
        });
        match.World.Ticks(5);
        match.World.Ticks(50, () => match.Steer(0, Vector2.UnitX));
        Assert.Equal(!ends, match.Characters[0].Transform.Position.X > -24);
    }

    /// <summary>Builds a wall five units in front of the character, which begins at x = -30.</summary>
    private static void BuildWall() =>
        new SceneObject("Wall") { Layer = Runtime.Current.Get<LayerNames>().Find("ObstacleProjectilePass"), Transform = { Position = new Vector3(-25, 1, -20) } }
            .AddComponent<BoxCollider>().Size = new Vector3(1, 4, 40);
}
