/*
 * Sends one wheel to three prizes in turn without resetting it, so each spin starts from wherever
 * the last one and a turn of -16 left it.
 */
using System.Numerics;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Widgets;

public sealed class WheelTests : ScreenTest
{
    [Fact]
    public void A_wheel_stops_at_its_prize_wherever_it_has_stood()
    {
        var wheel = new SceneObject("Wheel").AddComponent<WheelRotation>();
        wheel.Transform.LocalEulerAngles = new Vector3(0, 0, 30);
        foreach (var (prize, angle) in ((int, float)[])[(2, 120), (5, 300), (0, 0)])
        {
            wheel.Turn(-16);
            var spin = wheel.SpinNow(6, prize);
            Wait(2);
            Assert.False(spin.IsCompleted);
            Wait(2.5);
            Assert.True(spin.IsCompleted);
            // The sine of half the difference ignores full turns: 360 degrees off gives sin(π) =
            // 0, but 180 gives 1.
            Assert.Equal(0, MathF.Sin((wheel.Transform.LocalEulerAngles.Z - angle) * MathF.PI / 360), 0.001f);
        }
    }
}
