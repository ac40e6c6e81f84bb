/*
 * Tests where a TimelineController goes when the player skips. A scene object gets a director and
 * a controller, which are joined before a ten-second timeline is set, as the controller drives
 * that director. The time is then moved, skipped and read back.
 */
using Engine.Animation;
using Game.Screens.Widgets;
using Game.Testing;

namespace Game.Screens.Tests.Widgets;

public sealed class TimelineControllerTests : RuntimeTest
{
    [Theory]
    [InlineData(3, 5)]
    [InlineData(6, 8)]
    [InlineData(9, 10)]
    [InlineData(1, 2)]
    [InlineData(5, 5)]
    public void Skipping_leads_to_the_next_point_of_interest(float time, float expected)
    {
        var scene = new SceneObject("Scene");
        var director = scene.AddComponent<TimelineDirector>();
        var controller = scene.AddComponent<TimelineController>();
        ContentTypes.Of(typeof(TimelineController))!.FindField("director")!.Set(controller, director);
        // The points are given in falling order, so the controller may not rely on their order:
        // from 3 it has to find 5, not 8. At 5 it stays, since a point at the current time counts,
        // and after the last point it goes to the end at 10.
        controller.SetTimeline(new Timeline { Tracks = [new ActivationTrack { Clips = [new ActiveClip { Duration = 10 }] }] }, [8, 5, 2]);
        controller.SetTimeTo(time);
        controller.SkipToNextInterestPoint();
        Assert.Equal(expected, controller.Time);
    }
}
