/*
 * Opens the lion's dialog by itself and checks that its words follow a change of language, and
 * that its sheet takes taps only while a callback is set.
 */
using Game.Screens.Tutorials;

namespace Game.Screens.Tests.Tutorials;

public sealed class DialogTests : ScreenTest
{
    [Fact]
    public void The_lion_goes_on_in_the_language_that_the_player_changes_to()
    {
        var dialog = Open<DialogViewController>();
        dialog.RefreshDialogText("onboarding_gate");
        Wait(0.5);
        See("The gate is open. This way!");
        Speak("zh-CN");
        See("大门开了，这边走！");
    }

    /// <summary>Players shoot at targets behind the balloon.</summary>
    [Fact]
    public void A_balloon_is_in_nobodys_way_unless_somebody_waits_for_a_tap()
    {
        var dialog = Open<DialogViewController>();
        Wait(0.5);
        Assert.False(CanTap("sheet"));
        var taps = 0;
        // Setting a callback makes the sheet tappable, and one tap must call it exactly once.
        dialog.RefreshDialogCallback(() => taps++);
        Wait(0.1);
        Tap("sheet");
        Assert.Equal(1, taps);
    }
}
