/*
 * Checks how single instances come into being: Module and Late are made on demand, while Placed
 * has to be added to a scene object. The nested classes are empty, so what is tested is the
 * behaviour of their bases.
 */
using Game.Platform.Modules;
using Game.Testing;

namespace Game.Platform.Tests.Modules;

public sealed class ModuleBaseTests : RuntimeTest
{
    [Fact]
    public void A_module_is_made_when_asked_for_and_anew_after_its_end()
    {
        Assert.False(Module.IsValid);
        var first = Module.Instance!;
        Assert.Same(first, Module.Instance);
        Assert.Equal(typeof(Module).FullName, first.Name);
        Assert.Same(Runtime.Scenes.Persistent, first.SceneObject.Scene);

        Module.Reset();
        Assert.False(Module.IsValid);
        Assert.NotSame(first, Module.Instance);
        // Finding one Module shows that the instance ended by Reset has left the scenes.
        Assert.Single(Runtime.Scenes.FindAll<Module>());
        Assert.Empty(Logged);
    }

    [Fact]
    public void Nothing_is_made_any_more_once_the_program_ends()
    {
        var living = Module.Instance;
        Frames(1);
        Runtime.Quit();
        Assert.Same(living, Module.Instance);
        // Late is first asked for after Quit, so none is made, while the Module made earlier is
        // still returned.
        Assert.False(Late.Instance.Exists());
    }

    [Fact]
    public void A_manager_comes_from_a_scene_and_refuses_a_second_one()
    {
        Assert.False(Placed.Instance.Exists());
        var first = new SceneObject("First").AddComponent<Placed>();
        Assert.Same(first, Placed.Instance);
        var second = new SceneObject("Second").AddComponent<Placed>();
        Assert.Contains("Duplicated manager", Assert.Single(Logged).Text);
        Assert.Same(first, Placed.Instance);
        // The second component is reported but stays in its own scene.
        Assert.NotSame(Runtime.Scenes.Persistent, second.SceneObject.Scene);
    }

    public sealed class Module : AutoCreateManager<Module>;

    public sealed class Late : AutoCreateSingleton<Late>;

    public sealed class Placed : Manager<Placed>;
}
