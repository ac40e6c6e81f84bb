/*
 * Lets two players run into each other on a delayed, jittery network and compares two ways of
 * smoothing what the first one sees of the own animal. Each tick steers both players, then three
 * frames advance the world and feed the same position to an interpolator and to a ShownPosition.
 * One Sight for each result records its speed from frame to frame, where anything faster than
 * running counts as a leap.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Movement;
using Game.Match.Tests;
using Game.Match.Tests.Movement;
using Game.Platform.Interpolation;

namespace Benchmarks.Match;

/// <summary>Two players who push each other on a slow network: the size of the corrections that a player sees on the own animal.</summary>
internal static class CloseQuarters
{
    private const int Ticks = 4000;
    private const int FramesPerTick = 3;
    private const float Seconds = (float)(MatchWorld.SecondsPerTick / FramesPerTick);

    /// <summary>A movement of more than this, in world units per second, is a correction and not running.</summary>
    private const float FastestRun = 8;

    public static void Run()
    {
        using var match = new MovementMatch(players: 2, new NetworkConditions { Delay = 0.05, Jitter = 0.01 });
        // The fixed seed repeats the same sequence of turns in each run.
        var random = new RandomSource(5);
        // The first client's own copy of the character, which is the one that gets corrected;
        // steering below uses the match's characters.
        var own = match.World.Clients[0].Find(match.Characters[0]);
        var (plain, shown) = (new Sight(), new Sight());
        var glide = new Vector2Interpolator(own.Transform.Position.AsVector2());
        var place = new ShownPosition(Ground(own));
        glide.SetValue(Ground(own));
        // Subtracted at the end, so that only corrections during the loop are reported.
        var corrections = own.CorrectionCount;
        for (var tick = 0; tick < Ticks; tick++)
        {
            for (var player = 0; player < 2; player++)
            {
                // Each player runs towards the other, and now and then somewhere else.
                var way = Ground(match.Characters[1 - player]) - Ground(match.Characters[player]);
                var turn = Matrix3x2.CreateRotation(random.Next(100) / 50f - 1);
                // Two players on the same spot have no direction between them, and normalizing
                // zero would give NaN, so UnitX steps in.
                match.Steer(player, Vector2.Normalize(Vector2.Transform(way == Vector2.Zero ? Vector2.UnitX : way, turn)));
            }

            for (var frame = 0; frame < FramesPerTick; frame++)
            {
                match.World.Frame(Seconds);
                match.World.Clients[0].Run(() =>
                {
                    glide.UpdateValue(Ground(own));
                    place.Update(Ground(own), match.World.Clients[0].Tick, own.CorrectionCount);
                });
                plain.Add(glide.CurrentValue);
                shown.Add(place.Value);
            }
        }

        Console.WriteLine($"two players push each other, 50 ms delay: {own.CorrectionCount - corrections} corrections in {Ticks} ticks");
        Console.WriteLine($"  gliding after the player: {plain}");
        Console.WriteLine($"  giving in slowly:         {shown}");
    }

    /// <summary>
    /// Drops the height, so only movement on the ground is compared.
    /// </summary>
    private static Vector2 Ground(MovementController character) => new(character.Transform.Position.X, character.Transform.Position.Z);

    private sealed class Sight
    {
        private Vector2? _last;
        private int _frames;
        private int _leaps;
        private float _fastest;

        public void Add(Vector2 place)
        {
            // The first place has nothing to compare with, and the 60 frames after it, or 20
            // ticks, are left out of leaps and top speed while the match settles.
            if (_last is { } last && ++_frames > 60)
            {
                // Distance per frame becomes units per second, the measure of FastestRun.
                var speed = Vector2.Distance(place, last) / Seconds;
                _fastest = MathF.Max(_fastest, speed);
                if (speed > FastestRun)
                    _leaps++;
            }

            _last = place;
        }

        /// <summary>
        /// Needs at least two added places, as the share is divided by the frames counted after the
        /// first.
        /// </summary>
        public override string ToString() => $"{100f * _leaps / _frames:0.00} % of the frames leap, at up to {_fastest:0.0} units a second";
    }
}
