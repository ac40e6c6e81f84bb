using Game.Platform.Sound;
using Thicket.Roles;

namespace Thicket.Tests;

public sealed class MatchProgramTests
{
    [Fact]
    public void Players_hear_something_from_the_loading_picture_on()
    {
        using var program = new MatchProgram(isHeadless: true, RoleOptions.Read([], hasHost: false)!);
        Assert.False(SoundsManager.Instance!.GetSoundEvent(SoundType.ButtonCommon).IsValid);
        program.ShowLoading().Forget();
        Assert.True(SoundsManager.Instance!.GetSoundEvent(SoundType.ButtonCommon).IsValid);
        Assert.True(SoundsManager.Instance!.GetSoundEvent(SoundType.MusicGameplayStart).IsValid);
    }
}
