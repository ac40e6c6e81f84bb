using System.Numerics;
using Game.Match.Tests.Health;
using Game.Platform.Objects;

namespace Game.Match.Tests.Weapons;

public sealed class HazardTests
{
    [Theory]
    [InlineData("TrapController", "Trap")]
    [InlineData("TimeBombInflictDamageController", "TimeBomb")]
    public void Bots_find_what_lies_there_by_its_tag(string template, string tag)
    {
        using var world = new HealthWorld();
        world.Match.Register(template);
        var hazard = world.Server.Run(() => world.Server.Instantiate(template, new Vector3(3, 0, 0)));
        Assert.Same(hazard, Assert.Single(world.Server.Run(() => SceneObjectContainer.GetSceneObjectsWithTag(tag).ToArray())));
    }
}
