/*
 * Opens a popup, presses Enter instead of tapping, and expects the sound "Button" to play. Sounds
 * need their setup and loaded banks first, so both come before the popup opens.
 */
using Engine.Input;
using Game.Platform.Assets;
using Game.Platform.Sound;
using Game.Screens.Navigation;
using Game.Screens.Teams;
using Game.Screens.Widgets;

namespace Game.Screens.Tests.Widgets;

public sealed class ButtonSoundTests : ScreenTest
{
    [Theory]
    [InlineData(typeof(GenericPopupViewController))]
    [InlineData(typeof(TeamInvitePopupViewController))]
    public void A_button_sounds_the_same_when_a_key_presses_it(Type popup)
    {
        SoundsManager.Instance!.Setup(new ContentAssets());
        var banks = Runtime.Get<SoundBankListLoader>().LoadSoundBanks();
        Comes(() => banks.IsCompleted);
        SampleScreens.Open(popup);
        Wait(1);
        // Opening must not play the sound itself, or the check after the key would prove nothing.
        Assert.False(Runtime.Get<AudioSystem>().IsPlaying("Button"));
        Runtime.Get<InputState>().SetKey(Key.Enter, isDown: true);
        Wait(0.05);
        Assert.True(Runtime.Get<AudioSystem>().IsPlaying("Button"));
    }
}
