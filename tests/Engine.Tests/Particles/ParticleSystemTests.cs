/*
 * Plays particle systems frame by frame and compares their counts, places and states with numbers
 * worked out by hand. Make builds a stopped, empty system with a renderer; a test then sets its
 * modules, calls Play or Simulate, advances time with Frames and reads the particles back through
 * GetParticles. The expected numbers rest on frames of 1/60 s and on the default duration of 1 s.
 * Settings belong before Play, since a playing system refuses some of them.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Physics;
using Engine.Rendering;

namespace Engine.Tests.Particles;

public sealed class ParticleSystemTests : RuntimeTest
{
    /// <summary>
    /// Receives the copies that GetParticles writes. It is larger than the particle counts of the
    /// tests that use it, so nothing is cut off.
    /// </summary>
    private readonly Particle[] _buffer = new Particle[2000];

    [Fact]
    public void RateBurstsAndRepeatsGiveTheirNumbers()
    {
        var system = Make(rate: 30);
        system.Main.StartLifetime = 10;
        system.Emission.Bursts.Add(Burst.Parse("5"));
        // Reads as: at 0.5 s emit 2 particles, 3 times, 0.1 s apart, which makes 6 in total by 0.7
        // s.
        system.Emission.Bursts.Add(Burst.Parse("0.5:2 x3/0.1"));
        system.Play();
        Frames(15);
        // After 15 frames, 0.25 s * 30 gives 7.5, so 7 whole particles have come from the rate and
        // 5 from the first burst.
        Assert.Equal(7 + 5, system.ParticleCount);
        Frames(45);
        // At 1 s the rate has given 30 particles, or 29 if rounding holds the last one back.
        Assert.InRange(system.ParticleCount, 29 + 5 + 6, 30 + 5 + 6);
        Frames(30);
        // The duration of 1 s is over, so emission has ended, but particles that live 10 s keep
        // the system playing.
        Assert.False(system.IsEmitting);
        Assert.True(system.IsPlaying);
    }

    [Fact]
    public void ASystemEndsWithItsLastParticleAndCountsChildrenAsAlive()
    {
        var system = Make(burst: 1);
        system.Main.Duration = 0.1f;
        system.Main.StartLifetime = 0.3f;
        system.Main.StopAction = ParticleStopAction.Callback;
        var ended = 0;
        system.Stopped += _ => ended++;
        var child = Make(burst: 1, parent: system);
        child.Main.StartLifetime = 2;
        system.Play();
        // 15 frames are 0.25 s: emission ended at 0.1 s, but the particle lives until 0.3 s. The
        // next 10 frames lead to about 0.42 s, past its death, and Stopped must have been raised
        // exactly once.
        Frames(15);
        Assert.True(system.IsPlaying);
        Frames(10);
        Assert.Equal((true, 1), (system.IsStopped, ended));
        // The child's particle lives 2 s, so the parent counts as alive only while children are
        // included.
        Assert.True(system.IsAlive());
        Assert.False(system.IsAlive(withChildren: false));
    }

    [Fact]
    public void StoppingLeavesOrClearsParticlesWithOrWithoutChildren()
    {
        var system = Make(rate: 60);
        var child = Make(rate: 60, parent: system);
        system.Play();
        Frames(20);
        system.Stop(withChildren: false, StopBehavior.StopEmittingAndClear);
        Assert.Equal(0, system.ParticleCount);
        Assert.True(child is { IsEmitting: true, ParticleCount: > 0 });

        system.Play();
        // Without arguments, Stop reaches the children too and leaves living particles alone, so
        // the child's count must hold still over the next frames.
        system.Stop();
        var left = child.ParticleCount;
        Frames(5);
        Assert.Equal((false, left), (child.IsEmitting, child.ParticleCount));
    }

    [Fact]
    public void WrittenParticlesMoveOnFromWhereTheyWerePut()
    {
        var system = Make(burst: 3);
        system.Main.StartLifetime = 5;
        system.Play();
        Frames(2);
        var count = system.GetParticles(_buffer);
        for (var i = 0; i < count; i++)
        {
            _buffer[i].Position = new Vector3(i, 7, 0);
            _buffer[i].Velocity = Vector3.UnitZ * 6;
            _buffer[i].StartColor = new Color32(255, 255, 255, 40);
        }

        // Writing the array back replaces the state of the particles; the simulation has to go on
        // from these values, not from where the particles were emitted.
        system.SetParticles(_buffer.AsSpan(0, count));
        Frames(10);
        Assert.Equal(3, system.GetParticles(_buffer));
        // 10 frames at 6 units per second move a particle 10 / 60 * 6 = 1 along Z, so the one with
        // index 2 goes from (2, 7, 0) to (2, 7, 1). This also needs the order of the particles to
        // be kept.
        Assert.True(Vector3.Distance(new Vector3(2, 7, 1), _buffer[2].Position) < 1e-3f);
        Assert.Equal(40, _buffer[2].StartColor.A);
    }

    [Fact]
    public void EqualSeedsPlayTheSameEffect()
    {
        var (a, b) = (Make(rate: 50), Make(rate: 50));
        foreach (var system in new[] { a, b })
        {
            (system.UseAutoRandomSeed, system.RandomSeed) = (false, 1234);
            system.Main.StartSpeed = new MinMaxCurve(1, 9);
            system.Shape.Enabled = system.Noise.Enabled = true;
            system.Simulate(0.8f);
        }

        var other = new Particle[a.ParticleCount];
        a.GetParticles(_buffer);
        Assert.Equal(other.Length, b.GetParticles(other));
        Assert.Equal(_buffer.Take(other.Length).Select(static particle => particle.Position), other.Select(static particle => particle.Position));
        // Simulate runs the system ahead by the given time and leaves it paused.
        Assert.True(a.IsPaused);
    }

    [Theory]
    [InlineData(SimulationSpace.Local, 10)]
    [InlineData(SimulationSpace.World, 0)]
    public void ParticlesStayOrComeAlongWithTheirEmitter(SimulationSpace space, float expected)
    {
        var system = Make(burst: 1);
        system.Main.SimulationSpace = space;
        system.Play();
        Frames(2);
        system.Transform.Position = new Vector3(10, 0, 0);
        Frames(1);
        // A local particle moves with its emitter, so the bounds centre on 10. In world space the
        // wide tolerance of 5.1 still tells a particle left near 0 from one that came along.
        Assert.Equal(expected, system.GetComponent<ParticleSystemRenderer>()!.Bounds.Center.X, space == SimulationSpace.Local ? 0.01f : 5.1f);
        system.GetParticles(_buffer);
        // X is 0 in both cases: in local space it is counted from the moved emitter, in world
        // space from the origin where the particle was born.
        Assert.Equal(0, _buffer[0].Position.X, 0.001f);
    }

    [Fact]
    public void ARingEmitsOnlyItsArcAtItsRadius()
    {
        var system = Make(burst: 400);
        // With a thickness of 0, particles start on the rim alone, not inside the disc.
        system.Shape.Enabled = true;
        (system.Shape.ShapeType, system.Shape.Radius, system.Shape.RadiusThickness) = (ParticleShape.Circle, 20, 0);
        // The circle lies on the ground. Its arc goes from 30 to 90 degrees, counted from X towards Z.
        (system.Shape.Arc, system.Shape.Rotation) = (60, new Vector3(90, 0, 30));
        system.Play();
        Frames(1);
        var places = _buffer.Take(system.GetParticles(_buffer)).Select(static particle => particle.Position).ToArray();
        Assert.All(places, static place =>
        {
            Assert.Equal(20, place.Length(), 0.01f);
            Assert.Equal(0, place.Y, 0.01f);
            Assert.InRange(MathF.Atan2(place.Z, place.X) * 180 / MathF.PI, 29.9f, 90.1f);
        });
        // The middle of 30 and 90 degrees is 60. With 400 particles spread evenly, the average
        // strays by about 0.9 degrees, so a tolerance of 4 catches a lopsided spread without
        // failing by chance.
        Assert.Equal(60, places.Average(static place => MathF.Atan2(place.Z, place.X) * 180 / MathF.PI), 4f);
    }

    [Fact]
    public void ParticlesBounceOffTheGroundAndSubEmittersFollow()
    {
        // The box is 1 high and centred at -0.5, so the surface of the ground lies at Y = 0.
        var ground = new SceneObject("Ground").AddComponent<BoxCollider>();
        (ground.Size, ground.Transform.Position) = (new Vector3(20, 1, 20), new Vector3(0, -0.5f, 0));
        var system = Make(burst: 20);
        system.Transform.Position = new Vector3(0, 2, 0);
        (system.Main.StartLifetime, system.Main.StartSize, system.Main.GravityModifier) = (3, 0.2f, 1);
        system.Main.SimulationSpace = SimulationSpace.World;
        (system.Collision.Enabled, system.Collision.Bounce) = (true, 0.5f);
        var dust = Make(burst: 2, parent: system);
        dust.Main.StartLifetime = 9;
        system.SubEmitters.Enabled = true;
        system.SubEmitters.Add(dust, SubEmitterType.Collision, SubEmitterProperties.None);
        system.Play();
        // With gravity near 9.8, a fall of 2 units takes about 0.64 s, or 38 frames. The check
        // after 30 frames thus comes before the first hit and the one after 50 frames follows it.
        Frames(30);
        // Dust is a child with a burst of its own, yet as a sub-emitter it stays empty until a
        // collision sets it off.
        Assert.Equal(0, dust.ParticleCount);
        Frames(20);
        // 20 particles hitting once give 20 * 2 = 40; further bounces may add more.
        Assert.True(dust.ParticleCount >= 40);
        system.GetParticles(_buffer);
        // A bounce of 0.5 halves the speed and so leaves a quarter of the height, about 0.5 of the
        // 2 units, well below the limit of 1.
        Assert.All(_buffer.Take(20), static particle => Assert.InRange(particle.Position.Y, 0, 1));
    }

    [Fact]
    public void DurationHoldsWhileTheSystemPlays()
    {
        var system = Make(rate: 10);
        system.Play();
        system.Main.Duration = 9;
        // The write during play is refused with a logged message and the default of 1 stays.
        Assert.Equal(1, system.Main.Duration);
        Assert.Contains(Logged, static entry => entry.Text.Contains("duration"));
        system.Stop(stopBehavior: StopBehavior.StopEmittingAndClear);
        system.Main.Duration = 9;
        Assert.Equal(9, system.Main.Duration);
    }

    [Fact]
    public void RunningAndDrawingMakeNoGarbage()
    {
        var system = Make(rate: 600);
        system.Main.Loop = true;
        Runtime.Set<IRenderDevice>(new NullRenderDevice());
        Create<Camera>().Transform.Position = new Vector3(0, 0, -9);
        var renderer = system.GetComponent<ParticleSystemRenderer>()!;
        (renderer.SharedMaterial, renderer.SortMode) = (new Material("Particle"), ParticleSortMode.Distance);
        system.Shape.Enabled = system.Noise.Enabled = system.SizeOverLifetime.Enabled = system.Trails.Enabled = true;
        system.Play();
        // The first 200 frames let buffers grow to their final size, so that the measured 60
        // frames show the steady state alone.
        Frames(200);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Frames(60);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // A rate of 600 with a lifetime of 1 s settles at about 600 particles. Together with the
        // visibility check this proves that the measured frames had real work to do.
        Assert.InRange(system.ParticleCount, 590, 610);
        Assert.True(renderer.IsVisible);
    }

    private ParticleSystem Make(float rate = 0, int burst = 0, ParticleSystem? parent = null)
    {
        var made = new SceneObject("Effect", parent.Exists() ? parent.SceneObject : null);
        var system = made.AddComponent<ParticleSystem>();
        // Stopping and clearing come before the settings, so that callers can still change values
        // such as Duration that are locked during play.
        system.Stop(stopBehavior: StopBehavior.StopEmittingAndClear);
        made.AddComponent<ParticleSystemRenderer>();
        system.Emission.RateOverTime = rate;
        // Without a burst or a rate the system emits nothing by itself.
        if (burst > 0)
            system.Emission.Bursts.Add(new Burst(0, burst));

        return system;
    }
}
