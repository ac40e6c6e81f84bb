using Engine.Ui;
using Game.Platform.Sound;

namespace Game.Screens.Results;

/// <summary>Shows for a moment the factor by which an ad has multiplied a reward.</summary>
public sealed partial class MultiplierView : UiBehaviour
{
    private const float Seconds = 1.3f;

    [Bind] public partial string Label { get; private set; } = "";

    public async Task Play(int multiplier)
    {
        Label = $"x{multiplier}";
        SceneObject.SetActive(true);
        SoundsManager.Play(SoundType.AdsMultiplyRewardsIn, SceneObject);
        await GameTask.Delay(Seconds);
        if (!this.Exists())
            return;

        SoundsManager.Play(SoundType.AdsMultiplyRewardsOut, SceneObject);
        SceneObject.SetActive(false);
    }
}
