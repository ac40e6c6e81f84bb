/*
 * Moves a penguin along the X axis frame by frame and measures how far its wind trail reaches
 * behind it. Three speeds follow one another in a single run without a reset, so the limits must
 * hold across each change of speed too. The trail has to stay between 7 and 11 units, around the
 * configured length of 9.
 */
using System.Numerics;
using Engine.Particles;
using Game.Match.Animals;
using Game.Match.Instincts;
using Game.Testing;

namespace Game.Match.Tests.Instincts;

public sealed class WindParticlesTests : RuntimeTest
{
    [Fact]
    public void The_wind_ends_where_it_has_no_effect_any_more_whatever_the_speed()
    {
        ContentTypes.Include(typeof(CharacterRenderer).Assembly);
        var penguin = Runtime.Get<AssetDatabase>().Load<SceneObject>("PenguinRenderer")!.Instantiate();
        var wind = penguin.GetComponentInChildren<WindParticles>()!;
        wind.EffectStarted();
        wind.EffectSetting(new WindConfig(Width: 1.8f, Length: 9));
        foreach (var (speed, seconds) in (ReadOnlySpan<(float, int)>)[(4, 4), (14, 2), (6, 3)])
        {
            for (var frame = 0; frame < 60 * seconds; frame++)
            {
                penguin.Transform.Position += Vector3.UnitX * speed / 60;
                Frames(1);
                // The trail needs room to grow first: from X = 0 at speed 4, checking starts after
                // about 2.5 seconds.
                if (penguin.Transform.Position.X > 10)
                    Assert.InRange(LengthOf(wind.GetComponentInChildren<ParticleSystem>()!), 7, 11);
            }
        }

        float LengthOf(ParticleSystem strip)
        {
            // Sized to the exact particle count, since an unfilled entry would count as X = 0 in
            // the minimum. With no particles at all, Min throws and the test fails.
            var particles = new Particle[strip.ParticleCount];
            strip.GetParticles(particles);
            return penguin.Transform.Position.X - particles.Min(static particle => particle.Position.X);
        }
    }
}
