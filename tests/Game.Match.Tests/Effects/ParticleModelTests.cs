/*
 * Checks how the settings of one particle system are copied onto another, how long an effect lasts
 * and which bounds an animation curve has. Make builds a bare system with its renderer, and
 * Modules lists the parts that SettingFiller fills and reads for comparison. The last test copies
 * a whole tree of systems, drawing them from _pool or Make and handing them back to _pool.
 */
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Testing;

namespace Game.Match.Tests.Effects;

public sealed class ParticleModelTests : RuntimeTest
{
    private readonly Stack<ParticleSystem> _pool = [];

    [Fact]
    public void EverySettingIsTakenOver()
    {
        var (source, target) = (Make(), Make());
        source.Stop(stopBehavior: StopBehavior.StopEmittingAndClear);
        var filler = new SettingFiller();
        // Kept as an array because the same module objects are filled here and read again after
        // the copy.
        object[] parts = [.. Modules(source)];
        foreach (var part in parts)
            filler.Fill(part);

        source.GetComponent<ParticleSystemRenderer>()!.SharedMaterials = [new Material("Unlit"), new Material("Particle")];
        new ParticleSystemModel(source).PopulateParticleSystem(target, 1, null);
        // The pairs line up because Modules yields both sides in the same property order, with the
        // renderer last.
        foreach (var (part, copy) in parts.Zip(Modules(target)))
            Assert.Equal(SettingFiller.Read(part), SettingFiller.Read(copy));

        Assert.Equal(source.GetComponent<Renderer>()!.SharedMaterials, target.GetComponent<Renderer>()!.SharedMaterials);
        Assert.False(target.SceneObject.ActiveSelf);
    }

    [Fact]
    public void ADisabledModuleOnlySwitchesOffAndSurplusPlanesStay()
    {
        var (source, target) = (Make(), Make());
        // The source's noise is off yet holds 5, so a target that stays at 2 shows that a
        // switched-off module passes on nothing but its switch.
        source.Noise.Frequency = 5;
        (target.Noise.Enabled, target.Noise.Frequency) = (true, 2);
        source.Collision.Enabled = true;
        var (own, others) = (new SceneObject("Own").Transform, new SceneObject("Other").Transform);
        source.Collision.Planes.Add(own);
        target.Collision.Planes.AddRange([others, others]);
        var touched = false;
        source.GetComponent<ParticleSystemRenderer>()!.Enabled = false;
        // NaN as the speed must end as a simulation speed of 1, and the callback must run although
        // the source's renderer is disabled.
        new ParticleSystemModel(source).PopulateParticleSystem(target, float.NaN, _ => touched = true);
        Assert.Equal((false, 2), (target.Noise.Enabled, target.Noise.Frequency));
        Assert.Equal([own, others], target.Collision.Planes);
        Assert.True(touched);
        Assert.Equal(1, target.Main.SimulationSpeed);
    }

    /// <summary>
    /// With delay 0.5, duration 1 and longest lifetime 2, a rate of 10 puts the last particle at
    /// 0.9 of the duration: 0.5 + 0.9 + 2 = 3.4. Emission over distance has no such interval, hence
    /// 0.5 + 1 + 2 = 3.5. Without emission 0.5 + 1 = 1.5 remains.
    /// </summary>
    [Theory]
    [InlineData("2", "10", "0", true, 3.4f)]
    [InlineData("1 2", "10", "0", true, 3.4f)]
    [InlineData("0:1:flat 0.5:2:flat 1:0:flat", "10", "0", true, 3.4f)]
    [InlineData("2", "0", "0", true, 1.5f)]
    [InlineData("2", "0", "3", true, 3.5f)]
    [InlineData("2", "10", "0", false, 1.5f)]
    public void PlaybackTimeCoversTheLastParticle(string lifetime, string rate, string overDistance, bool emits, float expected)
    {
        var system = Make();
        system.Stop(stopBehavior: StopBehavior.StopEmittingAndClear);
        (system.Main.Duration, system.Main.StartDelay, system.Main.StartLifetime) = (1, 0.5f, MinMaxCurve.Parse(lifetime));
        (system.Emission.Enabled, system.Emission.RateOverTime, system.Emission.RateOverDistance) = (emits, MinMaxCurve.Parse(rate), MinMaxCurve.Parse(overDistance));
        Assert.Equal(expected, system.ComputePlaybackTime().PlaybackTime, 1e-4f);
        system.Main.SimulationSpeed = 2;
        Assert.Equal(expected / 2, system.ComputePlaybackTime().PlaybackTime, 1e-4f);
    }

    /// <summary>
    /// An extreme may lie between keys: tangents 4 and -4 give 4t - 4t², which reaches 1 at t = 0.5
    /// although both keys are 0.
    /// </summary>
    [Theory]
    [InlineData("0:0:4 1:0:-4", 0, 1)]
    [InlineData("0:1:linear 1:3:linear", 1, 3)]
    [InlineData("0:2:hold 1:-1", -1, 2)]
    [InlineData("0:0:-6/-6 1:0:-6/-6", -0.5773f, 0.5773f)]
    public void CurvesKnowTheirBounds(string text, float min, float max)
    {
        var curve = AnimationCurve.Parse(text);
        Assert.Equal(min, curve.GetMin(), 1e-3f);
        Assert.Equal(max, curve.GetMax(), 1e-3f);
    }

    [Fact]
    public void CopiesEmitIntoTheirOwnSystemsAndPlayAsLongAsAsked()
    {
        var root = Make();
        var (child, sibling, grandchild) = (Make(root), Make(root), default(ParticleSystem)!);
        grandchild = Make(child);
        grandchild.SubEmitters.Enabled = true;
        grandchild.SubEmitters.Add(sibling, SubEmitterType.Death, SubEmitterProperties.Color, 0.5f);
        child.Main.Loop = true;
        child.Transform.LocalPosition = new System.Numerics.Vector3(1, 2, 3);

        using var tree = new ParticleSystemRootNode(root, () => _pool.TryPop(out var idle) ? idle : Make(), _pool.Push);
        var (first, second) = (tree.Instantiate(tree.PlaybackTime, null), tree.Instantiate(tree.PlaybackTime / 2, null));
        Assert.True(tree.Loop);
        // Copies are listed depth first: root, child, grandchild, sibling. Asking for half the
        // playback time doubles the speed.
        Assert.Equal((4, 1, 2), (first.Count, first[0].Main.SimulationSpeed, second[3].Main.SimulationSpeed));
        Assert.Empty(first.Intersect(second));
        // The sub emitter must point at the sibling's copy in the same tree, not at the original.
        Assert.Same(first[3], first[2].SubEmitters.SubEmitters[0].System);
        Assert.Same(first[1].Transform, first[2].Transform.Parent);
        Assert.Equal(child.Transform.LocalPosition, first[1].Transform.LocalPosition);

        tree.Destroy(first);
        // Destroy empties the caller's list; the four systems of the second copy are still out.
        Assert.Equal((0, 4), (first.Count, _pool.Count));
    }

    /// <summary>
    /// SubEmitters is left out because its entries refer to other systems, which the tree test
    /// checks. The two nested parts of the custom data are listed separately, so their settings are
    /// compared too.
    /// </summary>
    private static IEnumerable<object> Modules(ParticleSystem system) => typeof(ParticleSystem).GetProperties()
        .Where(static property => property.PropertyType.Name.EndsWith("Module", StringComparison.Ordinal) && property.Name != "SubEmitters")
        .SelectMany(property => property.GetValue(system) is CustomDataModule data ? [data, data.Custom1, data.Custom2] : new[] { property.GetValue(system)! })
        .Append(system.GetComponent<ParticleSystemRenderer>()!);

    private static ParticleSystem Make(ParticleSystem? parent = null)
    {
        var made = new SceneObject("System", parent.Exists() ? parent.SceneObject : null);
        made.AddComponent<ParticleSystemRenderer>();
        return made.AddComponent<ParticleSystem>();
    }
}
