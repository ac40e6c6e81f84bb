/*
 * Checks that a direction stored as one byte comes back nearly unchanged.
 */
using System.Numerics;
using Game.Match.Specials;

namespace Game.Match.Tests.Specials;

public sealed class SpecialPropertiesTests
{
    [Fact]
    public void A_direction_survives_in_one_byte()
    {
        var properties = new SpecialProperties("Dash") { MoveDir = new Vector2(0, 1) };
        // Zero stands for negative X, so up lies three quarters of a turn on: 0.75 * 255 = 191.25,
        // kept as 191.
        Assert.Equal(191, properties.DirAngle);
        Assert.InRange(Vector2.Distance(Vector2.UnitY, properties.MoveDir), 0, 0.01f);
        Assert.Equal(-1, new SpecialProperties("Dash").MoveDir.X, 3);
    }
}
