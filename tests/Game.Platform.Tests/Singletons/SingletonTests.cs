using Game.Platform.Singletons;
using Game.Testing;

namespace Game.Platform.Tests.Singletons;

public sealed class SingletonTests : RuntimeTest
{
    [Fact]
    public void It_is_created_when_there_never_was_one_and_survives_scene_changes()
    {
        var core = Core.Instance!;
        Assert.Equal($"(singleton) {typeof(Core).FullName}", core.Name);
        Assert.Same(Runtime.Scenes.Persistent, core.SceneObject.Scene);
        Assert.Same(core, Core.Instance);
        Assert.Same(core, core.SeenWhileWaking);
    }

    [Fact]
    public void After_any_destruction_there_is_none_for_good()
    {
        var core = new SceneObject("Core").AddComponent<Core>();
        Assert.Same(core, Core.Instance);

        core.SceneObject.DestroyNow();
        Assert.Null(Core.Instance);
        new SceneObject("Late").AddComponent<Core>();
        Assert.Null(Core.Instance);

        using var other = new Runtime();
        using (other.Enter())
            Assert.True(Core.Instance.Exists());
    }

    [Fact]
    public void Two_of_them_are_reported_once()
    {
        var first = new SceneObject("First").AddComponent<Twin>();
        new SceneObject("Second").AddComponent<Twin>();
        Assert.Same(first, Twin.Instance);
        Assert.Same(first, Twin.Instance);
        Assert.StartsWith("[Singleton] Something went really wrong  - ", Assert.Single(Logged).Text);
    }

    public sealed class Core : Singleton<Core>
    {
        public Core? SeenWhileWaking { get; private set; }

        protected override void Awake() => SeenWhileWaking = Instance;
    }

    public sealed class Twin : Singleton<Twin>;
}
