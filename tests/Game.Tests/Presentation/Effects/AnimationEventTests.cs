/*
 * Checks how AnimationEventCallBacks numbers its events: from 0 in the order they are added, with
 * numbers outside the list ignored.
 */
using Engine;
using Game.Presentation.Effects;

namespace Game.Tests.Presentation.Effects;

public sealed class AnimationEventTests : RuntimeTest
{
    [Fact]
    public void A_clip_raises_the_event_of_its_number()
    {
        List<string> calls = [];
        var events = new SceneObject("Chest").AddComponent<AnimationEventCallBacks>();
        events.AddEventWithListener(() => calls.Add("open"));
        events.AddEventWithListener(() => calls.Add("shine"));
        // Joins event 1, so it runs after that event's first listener.
        events.AddListenerAt(1, () => calls.Add("sound"));
        events.InvokeEvent(1);
        events.InvokeEvent(-1);
        events.InvokeEvent(2);
        Assert.Equal(["shine", "sound"], calls);
    }
}
