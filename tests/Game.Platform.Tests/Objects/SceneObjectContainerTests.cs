/*
 * Checks the lists of scene objects kept by tag: an element component enters its object while
 * active and removes it when deactivated.
 */
using Game.Platform.Objects;
using Game.Testing;

namespace Game.Platform.Tests.Objects;

public sealed class SceneObjectContainerTests : RuntimeTest
{
    [Fact]
    public void It_answers_its_live_list()
    {
        // Fetched before the player exists; the same list instance must show later changes and
        // survive Clear, so callers may keep it.
        var players = SceneObjectContainer.GetSceneObjectsWithTag("Player");
        var player = new SceneObject("One") { Tag = "Player" };
        player.AddComponent<SceneObjectContainerElement>();
        Assert.Equal([player], players);

        player.SetActive(false);
        Assert.Empty(players);
        player.SetActive(true);
        Assert.Equal([player], players);

        SceneObjectContainer.Clear();
        Assert.Empty(players);
        Assert.Same(players, SceneObjectContainer.GetSceneObjectsWithTag("Player"));
    }

    [Fact]
    public void An_unknown_tag_is_an_error() =>
        Assert.Throws<KeyNotFoundException>(() => SceneObjectContainer.GetSceneObjectsWithTag("Untagged"));

    [Fact]
    public void Two_runtimes_have_lists_of_their_own()
    {
        SceneObjectContainer.Add(new SceneObject { Tag = "Trap" });
        using var other = new Runtime();
        // Entering the other runtime makes it current, and the static container then answers from
        // that runtime's lists.
        using (other.Enter())
            Assert.Empty(SceneObjectContainer.GetSceneObjectsWithTag("Trap"));
    }
}
