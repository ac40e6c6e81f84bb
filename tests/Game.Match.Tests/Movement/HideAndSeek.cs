using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Tests.Movement;

/// <summary>Players run about among bushes, and sometimes reveal themselves. The test compares what each client shows of the others.</summary>
internal sealed class HideAndSeek : IDisposable
{
    private readonly RandomSource _random = new(9);

    /// <param name="players">The number of players.</param>
    /// <param name="conditions">The delay and the losses of their connections.</param>
    /// <param name="hasSecrets">Whether the server keeps the positions of hidden players from the other clients.</param>
    public HideAndSeek(int players, NetworkConditions conditions, bool hasSecrets)
    {
        Match = new MovementMatch(players, conditions, arena: PlantBushes);
        if (!hasSecrets)
            Match.World.Server.Run(() => Match.Characters.ForEach(static character => character.GetComponent<VisibilityController>()!.HearingRadius = 1000));

        Match.World.Ticks(80);
    }

    public MovementMatch Match { get; }

    public void Tick()
    {
        for (var player = 0; player < Match.Characters.Count; player++)
        {
            if (_random.Next(12) == 0)
            {
                var (sin, cos) = MathF.SinCos(_random.Next(360) * (MathF.PI / 180));
                Match.Steer(player, new Vector2(cos, sin));
            }

            if (_random.Next(100) == 0)
                Match.World.Server.Run(() => Match.Characters[player].GetComponent<VisibilityController>()!.RefreshAction());
        }

        Match.World.Ticks(1);
    }

    /// <summary>The position at which one player's client shows another player; null if it does not show them.</summary>
    public Vector3? See(int viewer, int other)
    {
        var side = Match.World.Clients[viewer];
        var seen = Of(side, other);
        return side.Run(() => seen.IsVisibleBy(Of(side, viewer)) != VisibilityStatus.Invisible ? seen.Transform.Position : (Vector3?)null);
    }

    /// <summary>The position that one player's client has of another player, even if it does not show them.</summary>
    public Vector3 Know(int viewer, int other) => Of(Match.World.Clients[viewer], other).Transform.Position;

    /// <summary>The tick at which one player's client shows another player.</summary>
    public int ShownTick(int viewer, int other) => Of(Match.World.Clients[viewer], other).GetComponent<MovementEntityInterpolationController>()!.ShownTick;

    public float Distance(int player, int other) => Vector3.Distance(Match.Characters[player].Transform.Position, Match.Characters[other].Transform.Position);

    public void Dispose() => Match.Dispose();

    private VisibilityController Of(MatchSide side, int player) => side.Run(() => side.Find(Match.Characters[player]).GetComponent<VisibilityController>()!);

    /// <summary>Creates a chequered field between walls, half of it bushes.</summary>
    private static void PlantBushes()
    {
        var bush = new VisibilityConfig { Type = VisibilityType.Grass, IsVisibleByRadius = true, SetVisibleAfterAction = true };
        for (var x = -40; x <= 40; x += 10)
        {
            for (var z = -40 + Math.Abs(x / 10 % 2) * 10; z <= 40; z += 20)
            {
                var place = new SceneObject("Bush") { Transform = { Position = new Vector3(x, 1, z) } };
                place.AddComponent<BoxCollider>().Size = new Vector3(10, 4, 10);
                place.GetComponent<BoxCollider>()!.IsTrigger = true;
                place.AddComponent<VisibilityInjectorController>().Configuration = bush;
            }
        }
    }
}
