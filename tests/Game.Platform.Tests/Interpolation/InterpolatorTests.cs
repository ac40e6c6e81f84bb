/*
 * Checks how interpolators approach a target over repeated UpdateValue calls, and when they jump
 * to it instead. A single update shows whether a value jumps; 120 updates, often through Follow,
 * show where it settles. The interpolators are made anew in each test.
 */
using System.Numerics;
using Game.Platform.Interpolation;
using Game.Testing;

namespace Game.Platform.Tests.Interpolation;

public sealed class InterpolatorTests : RuntimeTest
{
    /// <summary>
    /// Runs before each test. No test advances the frame again, so all updates of a test fall into
    /// the same frame and each must still move the value.
    /// </summary>
    public InterpolatorTests() => Frames(1);

    [Fact]
    public void An_angle_takes_the_shortest_turn_and_is_never_wrapped()
    {
        var angle = new AngleInterpolator(350);
        Assert.Equal(370, Follow(value => { angle.UpdateValue(value); return angle.CurrentValue; }, 10, rising: true), 0.01f);

        // X turns by +20 to 370 and Y by -20 to -10, past the ends of the circle; Z has no shorter
        // way than +90.
        var angles = new EulerAnglesInterpolator(new Vector3(350, 10, 0));
        for (var frame = 0; frame < 120; frame++)
            angles.UpdateValue(new Vector3(10, 350, 90));

        Assert.Equal(370, angles.CurrentValue.X, 0.01f);
        Assert.Equal(-10, angles.CurrentValue.Y, 0.01f);
        Assert.Equal(90, angles.CurrentValue.Z, 0.01f);
    }

    /// <summary>The plain difference decides about a jump, even where the shortest turn is small.</summary>
    [Fact]
    public void An_angle_jumps_by_the_plain_difference()
    {
        var angle = new AngleInterpolator(350, snapValue: 90);
        // The shortest turn is 20, but the plain difference is 340 and exceeds the snap value of
        // 90.
        angle.UpdateValue(10);
        Assert.Equal(10, angle.CurrentValue);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(0.3f, false)]
    [InlineData(0.005f, true)]
    public void A_number_jumps_when_its_change_is_too_large_or_too_small(float target, bool jumps)
    {
        // From 0, a change of 1 exceeds maxDelta and 0.005 is below epsilon, so both jump; 0.3
        // lies between and is smoothed.
        var number = new FloatInterpolator(0, maxDelta: 0.4f, epsilon: 0.01f);
        number.UpdateValue(target);
        Assert.Equal(jumps, number.CurrentValue == target);
        Assert.Equal(target, Follow(value => { number.UpdateValue(value); return number.CurrentValue; }, target, rising: true), 0.001f);
    }

    [Theory]
    [InlineData(false, 2, true)]
    [InlineData(false, 0.5f, false)]
    [InlineData(false, -20, true)]
    [InlineData(true, 2, false)]
    [InlineData(true, 0.5f, true)]
    public void A_positive_number_is_smoothed_one_way(bool inverted, float target, bool jumps)
    {
        // From 1, rises jump and falls are smoothed, or the reverse when inverted. The fall to -20
        // jumps because its difference of 21 exceeds the snap value.
        var number = new PositiveFloatInterpolator(1, snapValue: 10, inverted);
        number.UpdateValue(target);
        Assert.Equal(jumps, number.CurrentValue == target);
    }

    [Theory]
    [InlineData(11, true)]
    [InlineData(9, false)]
    public void A_point_jumps_beyond_its_snap_distance(float distance, bool jumps)
    {
        var point = new Vector3Interpolator(Vector3.Zero, snapValue: 10);
        var flat = new Vector2Interpolator(Vector2.Zero, snapValue: 10);
        // The factors 0.6 and 0.8 keep the length equal to the distance. At 11 the axes are 6.6
        // and 8.8, both below 10, so only the true distance can cause the jump.
        var target = new Vector3(distance * 0.6f, distance * 0.8f, 0);
        point.UpdateValue(target);
        flat.UpdateValue(target.AsVector2());
        Assert.Equal(jumps, point.CurrentValue == target);
        Assert.Equal(point.CurrentValue.AsVector2(), flat.CurrentValue);

        for (var frame = 0; frame < 120; frame++)
            point.UpdateValue(target);

        Assert.Equal(0, Vector3.Distance(target, point.CurrentValue), 0.001f);
    }

    private static float Follow(Func<float, float> update, float target, bool rising)
    {
        // Lets the first value pass the comparison, whatever it is.
        var last = float.NegativeInfinity;
        for (var frame = 0; frame < 120; frame++)
        {
            var value = update(target);
            Assert.True(!rising || value >= last);
            last = value;
        }

        return last;
    }
}
