using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Upgrades;

/// <summary>Shows over the tree which of the animal's values has grown. It closes by itself, or when the player goes on.</summary>
public sealed partial class GenericCelebrationView : UiBehaviour
{
    private const float Seconds = 2.2f;

    /// <summary>Seconds with a button, which must not vanish before the player has read and reached it.</summary>
    private const float SecondsWithOffer = 5;

    private bool _isSkipped;

    [Bind] public partial UpgradeGain? Gain { get; private set; }

    [Bind] public string Title => Gain?.Level.Title ?? "";
    [Bind] public string Description => Gain?.Level.Description ?? "";
    [Bind] public string Amount => Gain?.Benefit ?? "";
    [Bind] public Sprite? Picture => Gain?.Level.Picture;

    /// <summary>The next upgrade that the player can afford; null if there is none.</summary>
    [Bind] public partial UpgradeTreeLevelCellViewModel? Next { get; private set; }

    [Bind] public string NextText => Next == null ? "" : Localize("upgrade_next", Next.Title);

    /// <summary>Raised when the player taps the next upgrade.</summary>
    [Field] public ObjectEvent OnNext { get; private set; } = new();

    [Handler] private void GoOn() => OnNext.Invoke();

    public async Task Play(UpgradeGain gain, UpgradeTreeLevelCellViewModel? next)
    {
        (Gain, Next, _isSkipped) = (gain, next, false);
        SceneObject.SetActive(true);
        SoundsManager.Play(SoundType.ChestRewardTitle, SceneObject);
        var end = Runtime.Current.Time.Now + (next == null ? Seconds : SecondsWithOffer);
        await GameTask.Until(() => _isSkipped || Runtime.Current.Time.Now >= end || !IsActiveAndEnabled);
        if (this.Exists())
            SceneObject.SetActive(false);
    }

    public void Skip() => _isSkipped = true;
}
