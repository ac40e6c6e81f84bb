/*
 * Runs small ability graphs that look for the closest target in a focus, with foxes placed around
 * the caster. The first test lets the graph store the distance of its target and recognises the
 * chosen fox by that number. The second lets the graph deal damage and reads the health of a fox
 * inside a barrel. In both, the foxes must stand in the world before the graph runs.
 */
using System.Globalization;
using System.Numerics;
using Game.Match.Health;
using Game.Match.Weapons;

namespace Game.Match.Tests.Abilities;

/// <summary>Finds the target of an aimed ability.</summary>
public sealed class TargetTests
{
    /// <summary>Foxes are written as "degrees off the aim:distance". A focus of 90 degrees reaches 60 degrees to each side, one of 180 reaches 90.</summary>
    [Theory]
    [InlineData("focusAngle='90'", "50:5", 0)]
    [InlineData("focusAngle='90'", "70:5", null)]
    [InlineData("focusAngle='180'", "70:5", 0)]
    [InlineData("focusAngle='180'", "40:5, 10:4", 1)]
    [InlineData("focusAngle='180'", "10:4, 40:3", 0)]
    [InlineData("focusAngle='180' radius='4'", "10:6", null)]
    [InlineData("ignoreDirection='true'", "10:6, 170:3", 1)]
    [InlineData("focusAngle='90' priorities='@EnemiesFirst'", "170:3", 0)]
    [InlineData("ignoreDirection='true' prioritizeLowHealth='true'", "10:3, 20:6:0.5", 1)]
    [InlineData("ignoreDirection='true' prioritizeLowHealth='true'", "10:3, 20:6:0.98", 0)]
    public void The_one_is_found_who_is_aimed_at(string settings, string foxes, int? found)
    {
        // A row that sets its own radius must not get the default of 9 as well, since XML allows
        // an attribute only once per element.
        var radius = settings.Contains("radius", StringComparison.Ordinal) ? "" : "radius='9'";
        // The focus points along Z, with a length of 2 to show that it need not be a unit vector.
        // The keep node follows the search whether or not a target was found, so a distance is
        // left in every row.
        using var world = new AbilityWorld(0, $"""
            <AbilityGraphItem start='#wait'>
              <data><TransformPositionNode name='here'/><ColliderListNode name='target'/><FloatNode name='distance'/></data>
              <flow>
                <WaitSecondsNode name='wait' seconds='0.1' next='#find'/>
                <GetClosestTargetInFocusNode name='find' center='#here' focusDirection='0 0 2' filter='@Foes' {radius} {settings} target='#target' distance='#distance' next='#keep'/>
                <WritePersistentDataFloatNode name='keep' key='distance' value='#distance'/>
              </flow>
            </AbilityGraphItem>
            """);
        // Select is lazy, so the ToArray at its end is what spawns the foxes before the graph
        // runs.
        var placed = foxes.Split(", ").Select(fox =>
        {
            var parts = fox.Split(':').Select(static part => float.Parse(part, CultureInfo.InvariantCulture)).ToArray();
            // Sine goes to X and cosine to Z, so 0 degrees lies on the aim. For example, "50:5"
            // stands at about (3.8, 0, 3.2).
            var (sin, cos) = MathF.SinCos(float.DegreesToRadians(parts[0]));
            var health = world.Match.Spawn<HealthController>("FoxController", position: parts[1] * new Vector3(sin, 0, cos));
            // The third number is the share of health that is left: 0.5 takes half of it, and the
            // farther fox wins; 0.98 takes only a fiftieth, and the nearer one still wins.
            if (parts.Length > 2)
                world.OnServer(() => health.TakeDamage((int)(health.MaxHealth * (1 - parts[2])), null, ChangeHealthOrigin.DamageBow, bypassInvincibility: true, isCritical: false));

            return parts[1];
        }).ToArray();
        world.Run();
        world.Match.Ticks(4);
        // The distances within a row all differ, so the distance tells which fox was chosen. With
        // no target, the node's initial 0 is expected.
        Assert.Equal(found is { } one ? placed[one] : 0, (float)world.Left("distance")!, 0.2f);
    }

    [Fact]
    public void A_blow_at_a_barrel_breaks_it_and_spares_who_hides_there()
    {
        using var world = new AbilityWorld(0, """
            <AbilityGraphItem start='#find'>
              <data><TransformPositionNode name='here'/><ColliderListNode name='target'/></data>
              <flow>
                <GetClosestTargetInFocusNode name='find' center='#here' radius='9' focusDirection='0 0 1' focusAngle='90' filter='@Foes' target='#target' next='#hurt'/>
                <DealDamageNode name='hurt' colliders='#target' damage='200' origin='DamageSpecial'/>
              </flow>
            </AbilityGraphItem>
            """);
        world.Match.Register("BarrelController");
        var fox = world.Match.Spawn<HealthController>("FoxController", position: new Vector3(0, 0, 4));
        // Placing the fox spawns the barrel, so its controller is registered first. Single then
        // proves that exactly one appeared.
        world.OnServer(() => Assert.True(BarrelGameInputSystem.PlacePlayerInsideBarrel(fox.SceneObject)));
        world.Match.Ticks(3);
        var barrel = world.Match.Server.Run(static () => Assert.Single(Runtime.Current.Scenes.FindAll<BarrelController>()));

        // The first blow finds the barrel in place of the fox, which has to keep its full health.
        world.Run();
        world.Match.Ticks(2);
        Assert.True(barrel.IsDestroy);
        Assert.Equal(fox.MaxHealth, fox.CurrentHealth);

        // With the barrel gone, the same graph reaches the fox. The damage may differ from 200 by
        // up to 60.
        world.Run();
        world.Match.Ticks(2);
        Assert.Equal(fox.MaxHealth - 200, fox.CurrentHealth, 60f);
    }
}
