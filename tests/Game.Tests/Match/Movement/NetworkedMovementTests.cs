using System.Numerics;
using Engine.Network;
using Game.Match.Core;

namespace Game.Tests.Match.Movement;

public sealed class NetworkedMovementTests
{
    [Fact]
    public void Quick()
    {
        using var match = new MovementMatch(2);
        match.World.Ticks(20);
        MovementMatch.Steer(match.World.Clients[0], match.Characters[0], new Vector2(0, 1));
        for (var i = 0; i < 12; i++)
        {
            match.World.Ticks(1);
            TestContext.Current.TestOutputHelper!.WriteLine($"{match.World.Server.Tick} {match.Characters[0].Transform.Position} {match.World.Clients[0].Tick} {match.World.Clients[0].Find(match.Characters[0]).Transform.Position} {match.World.Clients[1].Find(match.Characters[0]).Transform.Position} {match.World.Clients[1].Core.GameLoop.Lerp}");
        }
        Assert.Empty(match.World.Errors);
        Assert.Fail("show");
    }
}
