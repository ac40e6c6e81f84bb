using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Tweens;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>Shows the jackpot of the last board. It lights up when the player has reached that board.</summary>
public sealed partial class BlastGrandPrizeView : UiBehaviour
{
    private const string Unlock = "Unlock";

    [Part] private UITween_ActionPlayer _prize = null!;

    private bool _isGrandPrizeMusicPlaying;

    [Bind] public partial Reward? Reward { get; private set; }

    /// <summary>The number of the last board.</summary>
    [Bind] public partial int Level { get; private set; }

    /// <summary>Whether the player is on the last board.</summary>
    [Bind] public partial bool IsOn { get; private set; }

    [Bind] public string Subtitle => Localize("grand_prize_available_on_level", Level);

    public void Setup(Reward? reward, int level, bool isOn)
    {
        (Reward, Level, IsOn) = (reward, level, isOn);
        if (!isOn)
        {
            StopGrandPrizeUnlocked();
            return;
        }

        if (_isGrandPrizeMusicPlaying)
            return;

        _isGrandPrizeMusicPlaying = true;
        SoundsManager.Play(SoundType.BlastGrandPrizeLightsStart, SceneObject);
        _prize.PlayActionByName(Unlock);
    }

    public void StopGrandPrizeUnlocked()
    {
        if (_isGrandPrizeMusicPlaying)
            SoundsManager.Play(SoundType.BlastGrandPrizeLightsStop, SceneObject);

        _isGrandPrizeMusicPlaying = false;
    }

    protected override void OnDisable() => StopGrandPrizeUnlocked();
}
