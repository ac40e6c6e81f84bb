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
}
