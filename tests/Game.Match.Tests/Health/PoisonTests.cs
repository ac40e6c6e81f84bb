/*
 * Checks that poisons on one character do not add up and that some kinds of healing end them. Each
 * test spawns a hero with a PoisonStackController, poisons it on the server and reads its health
 * after steps of 20 ticks.
 */
using Game.Match.Health;

namespace Game.Match.Tests.Health;

public sealed class PoisonTests
{
    private const string Poisoned = """<Template name="Poisoned" template="@Hero"><PoisonStackController/></Template>""";

    [Fact]
    public void Only_the_strongest_poison_hurts()
    {
        using var world = new HealthWorld(more: Poisoned);
        var (health, poisons) = Spawn(world);
        Poison(world, poisons, 5, ticks: 90);
        Poison(world, poisons, 8, ticks: 50);
        // Three steps cost 8 each, then two cost 5, and the last costs nothing. No step costs 13,
        // so the weaker poison only hurts once the stronger one is over.
        Assert.Equal([92, 84, 76, 71, 66, 66], Enumerable.Range(0, 6).Select(_ => After(world, health, 20)));
    }

    [Theory]
    [InlineData(ChangeHealthOrigin.HealConsumable, true)]
    [InlineData(ChangeHealthOrigin.HealItemDoctorsCoat, true)]
    [InlineData(ChangeHealthOrigin.HealGrassRecovery, false)]
    public void Medicine_is_an_antidote(ChangeHealthOrigin origin, bool helps)
    {
        using var world = new HealthWorld(more: Poisoned);
        var (health, poisons) = Spawn(world);
        Poison(world, poisons, 8, ticks: 100);
        world.Match.Ticks(5);
        // Only the poison is told about the healing. No health is restored, so any later change
        // comes from the poison alone.
        world.Server.Run(() => ((IHealth)poisons).OnHealed(origin));
        var before = health.CurrentHealth;
        Assert.Equal(helps ? before : before - 8, After(world, health, 20));
    }

    private static (HealthController Health, PoisonStackController Poisons) Spawn(HealthWorld world)
    {
        var health = world.Spawn("Poisoned");
        world.Match.Ticks(20);
        return (health, health.GetComponent<PoisonStackController>()!);
    }

    private static void Poison(HealthWorld world, PoisonStackController poisons, int damage, int ticks) =>
        world.Server.Run(() => poisons.AddPoison(damage, null, ticks, ChangeHealthOrigin.DamagePoisonSnakePassive));

    private static int After(HealthWorld world, HealthController health, int ticks)
    {
        world.Match.Ticks(ticks);
        return health.CurrentHealth;
    }
}
