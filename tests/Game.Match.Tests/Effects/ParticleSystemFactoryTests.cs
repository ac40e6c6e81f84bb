/*
 * Runs pooled effects against the real game assets, from the setup of the pools to their removal.
 * Before ParticleSystemFactory.Setup, CreatePool answers with a MockParticleSystemPool; afterwards
 * it answers with a ParticleSystemPool, whose systems are dressed to look like the requested
 * template. The tests compare such a system with a plain instance of its template, and follow
 * players through a repeated setup, an unloaded scene, a late asset system and a camera that turns
 * away.
 */
using System.Numerics;
using Engine.Particles;
using Engine.Rendering;
using Game.Match.Effects;
using Game.Platform.Assets;
using Game.Platform.Collections;
using Game.Platform.Routines;
using Game.Testing;

namespace Game.Match.Tests.Effects;

public sealed class ParticleSystemFactoryTests : RuntimeTest
{
    /// <summary>
    /// Saved as Culled.xml, whose file name is the name the template is loaded by. A destroyDelay
    /// of 0 adds no waiting of its own to the time a stopped effect is held.
    /// </summary>
    private const string Culled = """
        <Template>
          <PooledParticleSystem template="@CampfireFlames"/>
          <PooledParticleSystemCulling destroyDelay="0"/>
        </Template>
        """;

    [Fact]
    public void APooledEffectLooksLikeItsTemplate()
    {
        ParticleSystemFactory.Setup();
        // From the second template on, the pooled particle systems have played another effect before.
        foreach (var template in ParticleSystemFactory.PooledParticleSystemTemplateContainer.Templates)
        {
            var pool = PooledParticleSystem.CreatePool(template);
            Assert.IsType<ParticleSystemPool>(pool);
            var (dressed, copy) = (pool.Get(new Vector3(1, 0, 2), Quaternion.Identity), template.SceneObject.Instantiate(new Vector3(1, 0, 2), Quaternion.Identity));
            // Parent and child systems are matched by their order in the hierarchy.
            var pairs = dressed.GetComponentsInChildren<ParticleSystem>().Zip(copy.GetComponentsInChildren<ParticleSystem>()).ToArray();
            foreach (var (mine, original) in pairs)
            {
                // Both sides need the same seed and no earlier particles before Play, or their
                // random values could not agree.
                Restart(mine);
                Restart(original);
            }

            dressed.Play();
            copy.GetComponent<ParticleSystem>()!.Play();
            for (var i = 0; i < 8; i++)
            {
                // Both move by the same steps, so emission that depends on distance is compared as
                // well.
                dressed.Transform.Position += new Vector3(0.1f, 0, 0);
                copy.Transform.Position += new Vector3(0.1f, 0, 0);
                Frames(1);
            }

            var particles = 0;
            foreach (var (mine, original) in pairs)
            {
                Assert.Equal(ParticlesOf(original), ParticlesOf(mine));
                Assert.Equal(MaterialsOf(original), MaterialsOf(mine));
                Assert.Equal(original.Name, mine.Name);
                particles += mine.ParticleCount;
            }

            // Guards against a comparison of two empty effects, which would pass without proving
            // anything.
            Assert.NotEqual(0, particles);
            // Handing the systems back lets the next template be dressed onto used ones.
            pool.Add(dressed);
            copy.Destroy();
        }
    }

    [Fact]
    public void SetupStartsAfreshAndPoolsMadeBeforeMakeCopies()
    {
        var template = Runtime.Get<ContentAssets>().LoadAsset<ParticleSystem>("Rustle", cacheAsset: true)!;
        var player = new SceneObject("Player").AddComponent<PooledParticleSystem>();
        player.Template = template;
        player.SetPool();
        var early = PooledParticleSystem.CreatePool(template);
        Assert.IsType<MockParticleSystemPool>(early);
        // The player and the direct call share one pool for the same template.
        Assert.Same(early, player.CreatePool());

        ParticleSystemFactory.Setup();
        var first = player.CreatePool();
        ParticleSystemFactory.Setup();
        // A second Setup must replace the pools, not keep those of the first.
        Assert.NotSame(first, player.CreatePool());

        // A player that used the old pool now takes its systems from the new one.
        var systems = Runtime.Scenes.FindAll<ParticleSystem>(includeInactive: true).Length;
        // The player still remembers the pool from SetPool. An unchanged number of systems,
        // inactive ones included, shows that Play took an existing one from the new pool and made
        // no copy.
        player.Play();
        Assert.True(player.IsPlaying);
        Assert.Equal(systems, Runtime.Scenes.FindAll<ParticleSystem>(includeInactive: true).Length);
    }

    [Fact]
    public void NothingIsLeftOfAnUnloadedScene()
    {
        var home = Runtime.Scenes.Active;
        var player = new SceneObject("Player").AddComponent<PooledParticleSystem>();
        player.Template = Runtime.Get<ContentAssets>().LoadAsset<ParticleSystem>("Flames", cacheAsset: true);
        // The player was made in the home scene and survives. The pools are set up while the arena
        // is active, so their systems go down with it.
        var arena = Runtime.Scenes.Create("Arena");
        Runtime.Scenes.SetActive(arena);
        ParticleSystemFactory.Setup();
        player.Play();

        Runtime.Scenes.UnloadNow(arena);
        Runtime.Scenes.SetActive(home);
        ParticleSystemFactory.Clear();
        // Clear and Stop now meet systems that are already destroyed, and must neither log nor
        // recreate anything. The 70 frames outlast the second for which a stopped effect stays
        // busy.
        player.Stop();
        Frames(70);
        Assert.Empty(Runtime.Scenes.FindAll<ParticleSystem>(includeInactive: true));
        Assert.False(ParticleSystemFactory.TryGetPool<ParticleSystem>(out _));
        Assert.Empty(Logged);
    }

    [Fact]
    public void TheBootstrapWakesEffectsOncePoolsAreThere()
    {
        var player = new SceneObject("Player").AddComponent<PooledParticleSystem>();
        player.Template = Runtime.Get<ContentAssets>().LoadAsset<ParticleSystem>("Rustle", cacheAsset: true);
        // Must be registered before the bootstrap is added, because the bootstrap calls Init right
        // away and the test then decides when loading completes.
        var assets = new SlowAssets();
        Runtime.Set<IAssetSystem>(assets);
        var bootstrap = new SceneObject("Effects").AddComponent<ParticleSystemFactoryBootstrap>();
        Assert.False(player.SceneObject.ActiveSelf);

        assets.Completion!();
        Assert.True(player.SceneObject.ActiveSelf);
        Assert.IsType<ParticleSystemPool>(player.CreatePool());

        bootstrap.Enabled = false;
        Assert.IsType<MockParticleSystemPool>(player.CreatePool());
        // Enabling again brings the pools back without a second completion call from the test.
        bootstrap.Enabled = true;
        Assert.IsType<ParticleSystemPool>(player.CreatePool());
    }

    [Fact]
    public void EffectsPlayWhileTheirPlaceIsInSight()
    {
        Runtime.Set<IRenderDevice>(new NullRenderDevice());
        var camera = new SceneObject("Camera").AddComponent<Camera>().Transform;
        camera.Position = new Vector3(0, 0, -10);
        var folder = Directory.CreateTempSubdirectory();
        File.WriteAllText(Path.Combine(folder.FullName, "Culled.xml"), Culled);
        // Bundles that are open already must not keep the template from its own one.
        Assert.NotNull(Runtime.Current.Get<AssetDatabase>().Main);
        var template = Runtime.Current.Get<AssetDatabase>().Open(folder.FullName).Load<SceneObject>("Culled");
        folder.Delete(recursive: true);
        Assert.Empty(Logged);
        // Play is not called here: being in sight of the camera is enough to start the effect.
        var effect = template!.Instantiate().GetComponent<PooledParticleSystem>()!;
        Frames(2);
        Assert.True(effect.IsPlaying);

        camera.Rotation = Rotation.Yaw(180);
        // Out of sight, emission stops at once but the effect is held for about a second, or 60
        // frames: still busy after 50, released after 70.
        Frames(50);
        Assert.True(effect.IsBusy);
        Assert.False(effect.GetComponentInChildren<ParticleSystem>()!.IsEmitting);
        Frames(20);
        Assert.False(effect.IsBusy);

        camera.Rotation = Quaternion.Identity;
        Frames(2);
        Assert.True(effect.IsPlaying);
    }

    [Fact]
    public void EveryEffectHasALookThatCanBePooled()
    {
        ParticleSystemFactory.Setup();
        var config = Runtime.Get<ContentAssets>().LoadAsset<ParticleSystemManagerConfig>(nameof(ParticleSystemManagerConfig), cacheAsset: true)!;
        // Reads the enum values at run time, so a newly added type or effect without a usable
        // template makes this test fail.
        var looks = Enum.GetValues<ParticleSystemManager.Type>().Select(type => config.GetTemplate(type)!.GetComponent<ParticleSystem>())
            .Concat(Enum.GetValues<EffectType>().Where(static effect => effect != EffectType.None).Select(static effect => effect.LoadTemplate()));
        foreach (var look in looks)
        {
            // IsType demands the exact class, so a mock pool does not pass.
            var pool = Assert.IsType<ParticleSystemPool>(PooledParticleSystem.CreatePool(look!));
            pool.Add(pool.Get());
        }
    }

    /// <summary>
    /// Stops and empties the system first, then fixes the seed, so that two systems restarted this
    /// way produce the same random sequence.
    /// </summary>
    private static void Restart(ParticleSystem system)
    {
        system.Stop(stopBehavior: StopBehavior.StopEmittingAndClear);
        (system.UseAutoRandomSeed, system.RandomSeed) = (false, 7);
    }

    /// <summary>
    /// Turns live particles into tuples, which compare by value, so that Assert.Equal checks
    /// position, rotation, size, color and remaining lifetime of each particle in order.
    /// </summary>
    private static IEnumerable<object> ParticlesOf(ParticleSystem system)
    {
        var particles = new Particle[system.ParticleCount];
        system.GetParticles(particles);
        return particles.Select(static particle =>
            (object)(particle.Position, particle.Rotation3D, particle.StartSize3D, particle.StartColor, particle.RemainingLifetime));
    }

    private static IReadOnlyList<Material> MaterialsOf(ParticleSystem system) => system.GetComponent<ParticleSystemRenderer>()!.SharedMaterials;

    /// <summary>
    /// Keeps the completion callback instead of calling it, which holds the bootstrap in its
    /// waiting state until the test invokes Completion.
    /// </summary>
    private sealed class SlowAssets : IAssetSystem
    {
        public Action? Completion { get; private set; }

        public void Init(Action completion, RoutineWrapper routineWrapper) => Completion = completion;
    }
}
