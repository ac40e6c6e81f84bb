/*
 * Checks effects that change over their lifetime and tools that recolour them. GTMMain turns time
 * into progress, which the position and trail components follow on the same object. The TPG
 * components replace particle colours, from a palette or directly, or compute shades from one main
 * colour. Fields that content would normally fill are set by name through ContentTypes before the
 * component is used.
 */
using System.Numerics;
using Engine.Particles;
using Game.Match.Effects;
using Game.Testing;

namespace Game.Match.Tests.Effects;

public sealed class EffectTimelineTests : RuntimeTest
{
    [Theory]
    [InlineData(0.25f, 2, 0.5f, 0, 0)]
    [InlineData(1, 2, 0.5f, 0.2f, 0.7f / 1.7f)]
    [InlineData(5, 2, 0, 0, 2.5f)]
    [InlineData(1, 0.5f, 0.5f, 0, 0)]
    public void Progress_counts_from_the_delay_and_never_breaks(float time, float duration, float delay, float anticipation, float expected)
    {
        // The timer is off, so the given time is used as it stands. The second case gives (1 - 0.5
        // + 0.2) / (2 - 0.5 + 0.2) = 0.7 / 1.7. Time before the delay gives 0, and so does a delay
        // as long as the duration, where the divisor would be 0. Progress is not capped: 5 / 2
        // stays 2.5.
        var timeline = new SceneObject("Effect").AddComponent<GTMMain>();
        (timeline.AutoTimer, timeline.Time, timeline.Duration, timeline.Delay, timeline.Anticipation) = (false, time, duration, delay, anticipation);
        Assert.Equal(expected, timeline.Refresh(), 1e-4f);
    }

    [Fact]
    public void An_object_moves_with_its_effect_and_goes_back_and_its_trail_changes_colour()
    {
        var template = SceneObject.CreateTemplate("Effect");
        template.Transform.LocalPosition = new Vector3(1, 2, 3);
        var system = template.AddComponent<ParticleSystem>();
        (system.Main.Duration, system.Main.StartLifetime, system.Main.Loop) = (1, 0.1f, false);
        template.AddComponent<GTMMain>();
        // The curve rises to 4, so the effect climbs by up to four units above its own height of
        // 2.
        ContentTypes.Of(typeof(GTMAddPosition))!.FindField("y")!.Set(template.AddComponent<GTMAddPosition>(), new MinMaxCurve(4, AnimationCurve.Rising));
        template.AddComponent<TrailRenderer>();
        ContentTypes.Of(typeof(GTMTrailRecolor))!.FindField("colorOverLife")!.Set(template.AddComponent<GTMTrailRecolor>(), new Gradient(Color.White, Color.Black));
        var effect = template.Instantiate();
        Frames(30);
        // After 30 frames about half of the rise is done: 2 plus roughly 2. The trail is likewise
        // halfway from white to black.
        Assert.InRange(effect.Transform.LocalPosition.Y, 3.6f, 4.2f);
        Assert.InRange(effect.GetComponent<TrailRenderer>()!.ColorGradient.Evaluate(0).R, 0.4f, 0.6f);

        Frames(60);
        // After 90 frames in all the effect is over, and the object must be back exactly where the
        // template had it.
        Assert.Equal(new Vector3(1, 2, 3), effect.Transform.LocalPosition);
    }

    [Fact]
    public void A_palette_recolours_an_effect_and_gives_it_its_own_colours_back()
    {
        var made = new SceneObject("Sparks");
        var system = made.AddComponent<ParticleSystem>();
        system.Main.StartColor = new MinMaxGradient(Color.Black, Color.White);
        var palette = new SceneObject("Palette").AddComponent<TPGMain>();
        ContentTypes.Of(typeof(TPGMain))!.FindField("keyColors")!.Set(palette, new Gradient(Color.FromRgb(0xff0000), Color.FromRgb(0x0000ff)));
        var painter = made.AddComponent<TPGParticleSystem>();
        ContentTypes.Of(typeof(TPGParticleSystem))!.FindField("main")!.Set(painter, palette);
        // Store has to come before Recolor, because Restore gives back what was stored.
        painter.Store();
        painter.Recolor();
        // Black takes the colour at the start of the gradient and white the one at its end.
        Assert.Equal((Color.FromRgb(0xff0000), Color.FromRgb(0x0000ff)), (system.Main.StartColor.ColorMin, system.Main.StartColor.ColorMax));
        painter.Restore();
        Assert.Equal((Color.Black, Color.White), (system.Main.StartColor.ColorMin, system.Main.StartColor.ColorMax));
    }

    [Fact]
    public void A_group_of_systems_changes_its_colour_at_once()
    {
        ParticleSystem[] systems = [new SceneObject("Ring").AddComponent<ParticleSystem>(), new SceneObject("Sparks").AddComponent<ParticleSystem>()];
        var group = new SceneObject("Group").AddComponent<TPGOnGameRecolor>();
        ContentTypes.Of(typeof(TPGOnGameRecolor))!.FindField("recolorCells")!.Set(group, systems);
        group.SetColor(Color.Black);
        Assert.All(systems, static system => Assert.Equal(Color.Black, system.Main.StartColor.Color));
    }

    [Fact]
    public void Shades_grow_lighter_and_the_opposite_colour_lies_across()
    {
        var triad = new SceneObject("Triad").AddComponent<TPGTriadPalette>();
        var palette = new TPGPalette();
        ContentTypes.Of(typeof(TPGPalette))!.FindField("mainColor")!.Set(palette, new Color(0.5f, 0.15f, 0.15f));
        ContentTypes.Of(typeof(TPGTriadPalette))!.FindField("palette")!.Set(triad, palette);
        // The shades and the opposite colour are computed here, so both fields must be set
        // beforehand.
        triad.ResetPalette();
        // The main colour's red of 0.5 is the middle of five shades, 0.2 apart. Rounding removes
        // floating-point noise.
        Assert.Equal([0.1f, 0.3f, 0.5f, 0.7f, 0.9f], triad.MainColors.Colors.ToArray().Select(static key => MathF.Round(key.Color.R, 3)));
        // The opposite colour keeps the main colour's highest and lowest values and swaps the
        // channels: 0.5, 0.15, 0.15 becomes 0.15, 0.5, 0.5.
        Assert.Equal((0.15f, 0.5f, 0.5f), (MathF.Round(triad.CompColor.R, 3), MathF.Round(triad.CompColor.G, 3), MathF.Round(triad.CompColor.B, 3)));
    }
}
