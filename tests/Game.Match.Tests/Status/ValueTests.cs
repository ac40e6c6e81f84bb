/*
 * Checks the values that statuses work on: how a change of Power is converted into Share on every
 * side, and how forbidden or unknown values are answered. No status is needed, so the worlds are
 * created with an empty list and the carrier's values are changed directly.
 */
using Game.Match.Status;

namespace Game.Match.Tests.Status;

public sealed class ValueTests
{
    [Theory]
    [InlineData(0, 0)]
    [InlineData(3, 0.15f)]
    [InlineData(2.5f, 0.1f)]
    [InlineData(20.5f, 1)]
    [InlineData(21, 1)]
    [InlineData(-0.5f, 0)]
    [InlineData(-3, -0.15f)]
    [InlineData(-16, -0.75f)]
    public void Tiers_make_a_share_on_all_sides(float tiers, float share)
    {
        using var world = new StatusWorld("");
        // Raising the change is what starts the conversion. Each whole tier gives 0.05, with
        // fractions cut off towards zero: 2.5 counts as 2 and gives 0.1. The result stays between
        // -0.75 and 1, so 21 gives 1 and -16 gives -0.75 instead of -0.8.
        world.Match.Server.Run(() => world.Carrier.SumValue(world.Asset<StatusValue>("Power"), tiers, raiseOnChange: true));
        world.Match.Ticks(2);
        foreach (var side in world.Match.Sides)
            Assert.Equal((tiers, share), (world.Power(side), world.Power(side, "Share")));
    }

    [Fact]
    public void A_value_says_what_may_be_done_with_it()
    {
        using var world = new StatusWorld("");
        world.Match.ExpectsErrors = true;
        world.Match.Server.Run(() =>
        {
            var value = world.Asset<StatusValue>("Sealed");
            world.Carrier.SetValue(value, 1, raiseOnChange: false);
            world.Carrier.SumValue(value, 1, raiseOnChange: false);
            // A forbidden read gives 0, not the default of 7 from the content.
            Assert.Equal(0, world.Carrier.GetValue(value));

            var unknown = new StatusValue { Name = "Unknown" };
            world.Carrier.SetValue(unknown, 1, raiseOnChange: false);
            Assert.Equal(0, world.Carrier.GetValue(unknown));
        });
        // No operation throws; each reports one error, in the order of the calls.
        Assert.Equal(
            [
                "StatusValue 'Sealed' does not allow Set Operations. Check if you are using the correct Value.",
                "StatusValue 'Sealed' does not allow Sum Operations. Check if you are using the correct Value.",
                "StatusValue 'Sealed' does not allow Get Operations. Check if you are using the correct Value.",
                "StatusValue 'Unknown' is not registered in the StatusSystemConfig.",
                "StatusValue 'Unknown' is not registered in the StatusSystemConfig. Will return Default Value.",
            ],
            world.Match.Errors.Select(static error => error.Text));
    }
}
