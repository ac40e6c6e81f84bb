/*
 * Tests when the penguin's slide starts, lasts and ends. Each test first runs along X, since the
 * slide is to start from a moving penguin, then uses the special and keeps running for a chosen
 * number of ticks. The slide is then left to run out, cancelled by the player or broken off by a
 * stun or death, and SlideNetworkController tells whether it is still going on.
 */
using System.Numerics;
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Tests.Specials;

namespace Game.Match.Tests.Animals;

public sealed class PenguinTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_slides_until_it_stands(bool host)
    {
        using var match = new SpecialMatch("Penguin", host, new Vector3(0, 0, 9));
        match.Run(Vector2.UnitX, 10);
        Assert.True(match.Use());
        match.Run(Vector2.UnitX, 30);
        Assert.True(match.Of<SlideNetworkController>().IsSliding);
        Assert.True(match.OnServer(() => match.Of<MovementController>().Speed) > 6);
        // These ticks pass without any running input, and the slide must have come to its end by
        // then.
        match.World.Ticks(40);
        Assert.False(match.Of<SlideNetworkController>().IsSliding);
        Assert.All(match.World.Clients, client => Assert.Equal(2, match.Shown(client).Count));
        match.AssertNothingLeft();
    }

    /// <summary>The player can end a slide only after its first half second.</summary>
    [Theory]
    [InlineData(3, true)]
    [InlineData(14, false)]
    public void Its_player_can_end_a_slide(int ticks, bool isSliding)
    {
        // A cancel after 3 ticks is too early and is ignored, so the penguin still slides 8 ticks
        // later. After 14 ticks the protected time is over and the cancel takes effect.
        using var match = new SpecialMatch("Penguin", foes: new Vector3(0, 0, 9));
        match.Run(Vector2.UnitX, 5);
        Assert.True(match.Use());
        match.Run(Vector2.UnitX, ticks);
        // The input is entered on the player's own side and sent on to the server, the way a real
        // cancel travels.
        match.Player.Run(() => match.Player.Find(match.Animal).GetComponent<GameInputController>()!.AddInput(
            new CancelSkillGameInput(InventorySlotType.Special), sendToServer: true, serverValidation: false));
        match.Run(Vector2.UnitX, 8);
        Assert.Equal(isSliding, match.Of<SlideNetworkController>().IsSliding);
    }

    /// <summary>In its first half second, only a knockout ends a slide.</summary>
    [Theory]
    [InlineData("death", 4, false)]
    [InlineData("death", 25, false)]
    [InlineData("stun", 25, false)]
    public void It_stops_when_it_is_stopped(string what, int ticks, bool isSliding)
    {
        // Death is tried both inside the protected time, at 4 ticks, and after it, at 25. A stun
        // is tried only after it.
        using var match = new SpecialMatch("Penguin", foes: new Vector3(0, 0, 9));
        match.Run(Vector2.UnitX, 5);
        Assert.True(match.Use());
        match.Run(Vector2.UnitX, ticks);
        match.Suffer(what);
        match.World.Ticks(40);
        Assert.Equal(isSliding, match.Of<SlideNetworkController>().IsSliding);
        match.AssertNothingLeft();
    }
}
