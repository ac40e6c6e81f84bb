using System.Numerics;
using Game.Match.Health;
using Game.Match.Inventory;

namespace Game.Match.Tests.Specials;

/// <summary>Animals are killed during an attack.</summary>
/// <remarks>An animal that dies for good loses the components that its attack needs; one that respawns keeps them, and its attack could go on.</remarks>
public sealed class DeathInAttackTests
{
    /// <summary>The distance that a body may still slide by a force from before its death, in world units.</summary>
    private const float LongestSlide = 0.75f;

    private const int TicksUntilDeath = 6;
    private const int TicksAfterwards = 200;

    private static readonly Vector3[] Foes = [new(2.5f, 0, 0), new(6, 0, 1)];

    public static TheoryData<string> Animals => EverySpecialTests.Animals;

    [Theory]
    [MemberData(nameof(Animals))]
    public void Who_will_come_back_goes_on_no_longer_than_who_dies_for_good(string animal) => Compare(animal, InventorySlotType.Special);

    /// <summary>Together, these animals have weapons of all styles.</summary>
    [Theory]
    [InlineData("Frog")]
    [InlineData("Elephant")]
    [InlineData("Owl")]
    [InlineData("Penguin")]
    [InlineData("Crocodile")]
    [InlineData("Lion")]
    public void Nor_does_he_with_a_weapon(string animal)
    {
        Compare(animal, InventorySlotType.FirstWeapon);
        Compare(animal, InventorySlotType.SecondWeapon);
        Compare(animal, InventorySlotType.ThirdWeapon);
    }

    private static void Compare(string animal, InventorySlotType slot)
    {
        var (place, foes) = Attack(animal, slot, returns: false);
        var (placeOfReturner, foesOfReturner) = Attack(animal, slot, returns: true);
        Assert.True(foes.SequenceEqual(foesOfReturner), $"{slot}: his foes are left with {string.Join(", ", foesOfReturner)} health in place of {string.Join(", ", foes)}.");
        Assert.True(Vector3.Distance(place, placeOfReturner) < LongestSlide, $"{slot}: he goes on from {place} to {placeOfReturner}.");
    }

    /// <summary>Kills an animal during its attack, and returns its place and the health of its foes afterwards.</summary>
    private static (Vector3 Place, int[] HealthOfFoes) Attack(string animal, InventorySlotType slot, bool returns)
    {
        using var match = SpecialMatch.InTheOpen(animal, host: false, rules => (rules.ShouldRespawn, rules.RespawnDelayInSeconds) = (returns, 60), Foes);
        match.LetItBeReady();
        if (slot != InventorySlotType.Special)
            match.TakeUpWeapon(slot);

        match.World.Ticks(10);
        Assert.True(slot == InventorySlotType.Special ? match.Use() : match.Shoot(slot), "He cannot attack.");
        match.World.Ticks(TicksUntilDeath);
        for (var blows = 0; blows < 2 && !match.OnServer(() => match.Of<HealthController>().IsDead()); blows++)
        {
            // The first damage may only destroy the animal's vehicle.
            match.Suffer("death");
            match.World.Ticks(1);
        }

        match.World.Ticks(TicksAfterwards);
        return (match.Position, Array.ConvertAll(match.Foes, static foe => foe.CurrentHealth));
    }
}
