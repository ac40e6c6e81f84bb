/*
 * Holds the helpers for tolerant comparison, random ranges, polygons, paths and random points to
 * known results. Some tests compare with fixed values; the random ones draw hundreds of samples
 * from a RandomSource with a fixed seed and check their bounds. The tests share only the read-only
 * UnitSquare, so their order does not matter.
 */
using System.Numerics;
using Game.Platform.Geometry;

namespace Game.Platform.Tests.Geometry;

public class GeometryTests
{
    private static readonly Vector2[] UnitSquare = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];

    [Fact]
    public void Comparisons_put_the_tolerance_on_the_right_side()
    {
        Assert.True(1f.EqualsTo(1.0000005f));
        Assert.True(1f.GreaterEqualThan(1));
        Assert.True(1f.LessEqualThan(1));
        Assert.False(1f.GreaterThan(1));
        Assert.False(1f.LessThan(1));
        Assert.True(1f.GreaterThan(0.9f));
        Assert.True(0f.IsZero());
        // The tolerance holds for each axis by itself: (1, 2) and (2, 1) lie 1.41 apart but differ
        // by 1 on both axes, which passes, while 1.5 on X alone fails.
        Assert.True(new Vector2(1, 2).IsSamePosition(new Vector2(2, 1), 1));
        Assert.False(new Vector2(1, 2).IsSamePosition(new Vector2(2.5f, 2), 1));
    }

    [Theory]
    [InlineData(-3, 3)]
    [InlineData(int.MinValue, int.MaxValue)]
    public void Whole_ranges_are_cut_towards_zero(int min, int max)
    {
        var random = new RandomSource(11);
        // The upper end is exclusive. The second row spans 2^32 - 1 values, so a width computed as
        // an int would overflow.
        for (var i = 0; i < 1000; i++)
            Assert.InRange(random.Range(min, max), min, max - 1);
    }

    [Theory]
    [InlineData(0, 2, 9, 8.602325f, 0, 2)]
    [InlineData(4, 0, 3, 3, 2, 0)]
    [InlineData(0, 0, 3, 3.6055512f, 0, 0)] // both ends coincide
    public void The_nearest_point_stays_on_the_segment(float x, float y, float py, float distance, float nearestX, float nearestY)
    {
        // A y of 2 marks the first row, whose point (5, 9) lies past the end (0, 2): sqrt(25 + 49)
        // = 8.602. The other rows use (2, 3), above the middle of the segment or sqrt(13) from the
        // coinciding ends.
        var point = y == 2 ? new Vector2(5, 9) : new Vector2(2, py);
        Assert.Equal(distance, GeometryUtils.MinDistancePointToLineSegment(point, Vector2.Zero, new Vector2(x, y), out var nearest), 1e-4f);
        Assert.Equal(new Vector2(nearestX, nearestY), nearest);
    }

    [Theory]
    [InlineData(0.5f, 0.5f, true)]
    [InlineData(1, 1, true)]
    [InlineData(2, 2, false)]
    public void A_convex_polygon_holds_its_corners(float x, float y, bool inside) =>
        Assert.Equal(inside, GeometryUtils.CheckPointInsideConvexPolygon(new Vector2(x, y), UnitSquare));

    [Fact]
    public void A_polygon_far_from_the_origin_holds_its_own_middle()
    {
        for (var angle = 0f; angle < MathF.Tau; angle += 0.01f)
        {
            // The side turns three times as fast as the corner, so the squares meet the origin at
            // many angles. Their corners run counterclockwise, those of UnitSquare clockwise, and
            // both orders must work.
            var (corner, side) = (new Vector2(MathF.Cos(angle), MathF.Sin(angle)) * 140, new Vector2(MathF.Cos(3 * angle), MathF.Sin(3 * angle)) * 2);
            var across = new Vector2(-side.Y, side.X);
            Assert.True(GeometryUtils.CheckPointInsideConvexPolygon(corner + (side + across) / 2, [corner, corner + side, corner + side + across, corner + across]));
        }
    }

    [Theory]
    [InlineData(0.5f, 0.1f, true)]
    [InlineData(1.5f, 0.5f, true)]
    [InlineData(1.5f, 0.4f, false)]
    public void A_circle_meets_a_polygon_inside_or_at_an_edge(float x, float radius, bool meets) =>
        Assert.Equal(meets, GeometryUtils.CheckCircleConvexPolygonIntersection(new Vector2(x, 0.5f), radius, UnitSquare));

    [Fact]
    public void A_path_is_dotted_about_every_six_units()
    {
        // The first leg is cut into steps of 13 / 3 = 4.33, and its start gets no dot. Only X is
        // compared, so any dot on the second leg would read 13.00 as well.
        var path = GeometryUtils.CreatePathWithCorners([new(0, 0), new(13, 0), new(13, 5)])!;
        Assert.Equal(["4.33", "8.67", "13.00"], path.Select(dot => dot.X.ToString("0.00")));
        Assert.Null(GeometryUtils.CreatePathWithCorners(null));
    }

    [Fact]
    public void Random_points_and_directions_stay_in_their_shapes()
    {
        var random = new RandomSource(4);
        var center = new Vector2(10, -5);
        for (var i = 0; i < 500; i++)
        {
            Assert.True(Vector2.Distance(center, GeometryUtils.RandomPointInCircle(center, 3, random)) <= 3.0001f);

            var quarter = GeometryUtils.RandomPointInSemiCircle(center, 3, random, 0, MathF.PI / 2, isRadiusRandom: false) - center;
            Assert.Equal(3, quarter.Length(), 1e-4f);
            Assert.True(quarter.X >= -1e-5f && quarter.Y >= -1e-5f);

            var turned = GeometryUtils.RandomAngle(90, Vector2.UnitX, random);
            // A spread of 90 degrees means 45 to either side, hence the bound cos(45°).
            Assert.True(turned.X >= MathF.Cos(MathF.PI / 4) - 1e-4f);
        }

        Assert.Equal(Vector2.UnitY, GeometryUtils.RandomAngle(0, Vector2.UnitY, random));
    }
}
