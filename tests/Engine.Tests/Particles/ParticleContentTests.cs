/*
 * Proves that a particle effect written as XML becomes a working system, and that mistakes in such
 * text are reported with their place. Both tests first write a file into the content folder of the
 * fixture and then go through Assets, so the text takes the same path as other content.
 */
using Engine.Particles;
using Engine.Tests.Assets;

namespace Engine.Tests.Particles;

public sealed class ParticleContentTests : ContentFolderFixture
{
    [Fact]
    public void AnEffectIsAShortText()
    {
        Write("Rocket.xml", """
            <Template>
              <Particles lifetime="0.2" speed="1 2" burst="3" shape.radius="4" lengthScale="5" position="0 1 0">
                <colorOverLifetime color="0:#fff 1:#f00"/>
                <Particles name="Stars" burst="2" emitsAt="Death" inherits="Color Size" lifetime="9"/>
              </Particles>
            </Template>
            """);
        var rocket = Assets.Load<SceneObject>("Rocket")!.Instantiate();
        var system = rocket.GetComponent<ParticleSystem>()!;
        Assert.Equal((4, 5, 1), (system.Shape.Radius, rocket.GetComponent<ParticleSystemRenderer>()!.LengthScale, rocket.Transform.Position.Y));
        Assert.True(system is { ColorOverLifetime.Enabled: true, SizeOverLifetime.Enabled: false });

        var stars = rocket.Transform.GetChild(0).GetComponent<ParticleSystem>()!;
        Assert.Same(stars, system.SubEmitters.SubEmitters[0].System);
        // Thirty frames make 0.5 s, past the rocket's lifetime of 0.2 s. Its 3 particles have died
        // by then and left 2 stars each, so 6 stars remain, kept by their own lifetime of 9 s.
        for (var i = 0; i < 30; i++)
            Runtime.Frame(1 / 60.0);

        Assert.Equal((0, 6), (system.ParticleCount, stars.ParticleCount));
        var star = new Particle[1];
        stars.GetParticles(star);
        // The rocket's particles have turned from white to red when they die, and the stars
        // inherit that late colour.
        Assert.True(star[0].StartColor is { R: 255, G: < 30 });
        Assert.Empty(Logged);
    }

    [Theory]
    [InlineData("<Particles sped=\"1\"/>", "sped")]
    [InlineData("<Particles emitsAt=\"Death\"/>", "inside another")]
    [InlineData("<Particles color=\"blue\"/>", "color")]
    public void MistakesAreReported(string element, string expected)
    {
        // The element stands on the second line of the file, which is the "(2)" that the report
        // must contain.
        Write("Bad.xml", $"<Template>\n{element}\n</Template>");
        Assert.Contains(Assets.Main.Check(), problem => problem.ToString().Contains(expected) && problem.ToString().Contains("(2)"));
    }
}
