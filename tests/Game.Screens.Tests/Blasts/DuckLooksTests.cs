using Game.Screens.Blasts;

namespace Game.Screens.Tests.Blasts;

public sealed class DuckLooksTests
{
    [Fact]
    public void Ducks_take_the_next_colour_and_the_next_thing_to_wear()
    {
        Assert.Equal(["duck_yellow_scarf", "duck_blue_default", "duck_green_cap"], DuckLooks.Draw(3, color: 5, skin: 5));

        // There are 36 different looks, no matter with which one the draw begins.
        Assert.Equal(36, DuckLooks.Draw(36, color: 2, skin: 4).Distinct().Count());
        Assert.Equal(40, DuckLooks.Draw(40, color: 0, skin: 0).Length);
    }
}
