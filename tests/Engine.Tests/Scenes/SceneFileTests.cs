/*
 * Writes small scene files into a content folder, loads them through the runtime and checks that
 * components find each other across root objects and that a misplaced component makes the scene
 * invalid.
 */
using Engine.Tests.Assets;

namespace Engine.Tests.Scenes;

public sealed class SceneFileTests : ContentFolderFixture
{
    [Fact]
    public void RootsOfASceneFileReferToEachOther()
    {
        Write("Yard.xml", """
            <Scene>
              <Object name="Left" position="1 0 0"><SampleDoor width="2" other="#right"/></Object>
              <Object name="Right"><SampleDoor id="right" width="3"/></Object>
            </Scene>
            """);
        var roots = Load("Yard").Roots;
        Assert.Empty(Logged);
        Assert.Equal(["Left", "Right"], roots.Select(root => root.Name));
        Assert.Same(roots[1].GetComponent<SampleDoor>(), roots[0].GetComponent<SampleDoor>()!.Other);
    }

    [Fact]
    public void AComponentOutsideOfAnyObjectIsAnError()
    {
        Write("Yard.xml", """<Scene><SampleDoor width="2"/></Scene>""");
        Assert.False(Load("Yard").IsValid);
        Assert.Contains(Logged, entry => entry.Contains("Yard.xml") && entry.Contains("SampleDoor"));
    }

    private Scene Load(string name)
    {
        var loading = Runtime.Scenes.Load(name);
        // The wait runs the frames itself, as nothing else here does. After 30 seconds it gives up
        // and returns the scene as it stands, so a stuck load fails in the caller's assertions.
        SpinWait.SpinUntil(() =>
        {
            Runtime.Frame(0.01);
            return loading.IsDone;
        }, TimeSpan.FromSeconds(30));
        return loading.Scene;
    }
}
