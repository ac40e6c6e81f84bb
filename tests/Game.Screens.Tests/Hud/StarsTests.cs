using Engine.Ui;
using Game.Screens.Hud;
using Game.Testing;

namespace Game.Screens.Tests.Hud;

public sealed class StarsTests : RuntimeTest
{
    public StarsTests() => ContentTypes.Include(typeof(GameplayView).Assembly);

    /// <summary>The row has room for four stars, so that one of the new ones stays out.</summary>
    [Fact]
    public void A_row_takes_over_as_many_stars_as_it_has_room_for()
    {
        var (own, other) = (Create(), Create());
        own.From = other;
        own.Setup(2, startFilled: true, showEmptySlots: true);
        other.Setup(3, startFilled: true, showEmptySlots: true);
        var ends = 0;
        own.OnAnimateFillInStarsCompleted.Add(() => ends++);
        own.AnimateFromOtherPanel();
        Frames(90);
        Assert.Equal([1f, 1, 1, 1], own.GetInstantiatedStars.Select(static star => star.GetComponentInChildren<CanvasGroup>()!.Alpha));
        Assert.Equal(1, ends);

        // A full row ends the animation at once.
        own.Setup(9, startFilled: false, showEmptySlots: true);
        own.AnimateFromOtherPanel();
        Assert.Equal(2, ends);
    }

    private static StarsAnimatedPanel Create() =>
        Runtime.Current.Get<AssetDatabase>().Load<SceneObject>("StarsAnimatedPanel")!.Instantiate().GetComponent<StarsAnimatedPanel>()!;
}
