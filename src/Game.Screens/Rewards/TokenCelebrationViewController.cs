/*
 * Celebrates tokens that are already in the account, by filling the progress bar of their animal
 * or item. RewardPresentation opens the screen with a TokenGain and reads from the result whether
 * the player tapped. Once the screen has entered, Fill runs beside it: a pause, the bar's
 * animation, then a sound.
 */
using Engine.Ui;
using Game.Account;
using Game.Platform.Sound;
using Game.Screens.Characters;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Rewards;

/// <summary>Tokens that are in the account already.</summary>
public sealed record TokenGain([property: Bind] Reward Reward);

/// <summary>Shows the progress of an animal or item to its next level, for tokens that get no ceremony.</summary>
[Screen]
public sealed partial class TokenCelebrationViewController : CelebrationController<TokenCelebrationView>, IAbout<TokenGain>
{
    [Dependency] private partial RewardPictures Pictures { get; }

    private const float SecondsBeforeFilling = 0.5f;

    [Bind] public TokenGain Model { get; private set; } = null!;

    [Bind] public string Name => RewardView.GetTitle(Model.Reward, Pictures.Characters);

    protected override float Seconds => 4.6f;

    Type IAbout.ModelType => typeof(TokenGain);
    void IAbout.Take(object model) => Model = (TokenGain)model;

    protected override void AfterEnter()
    {
        base.AfterEnter();
        // Not awaited, so Fill can outlive the view and has to check for it after each delay.
        Fill().Forget();
    }

    private async Task Fill()
    {
        await GameTask.Delay(SecondsBeforeFilling);
        if (!ViewInstance.Exists())
            return;

        ViewInstance.Tokens.PlayUpgradingAnimation();
        await GameTask.Delay(UpgradeBar.GainSeconds);
        // The view may have gone during the second delay too. Without a bar nothing has visibly
        // filled, so the sound is left out.
        if (ViewInstance.Exists() && ViewInstance.Tokens.HasBar)
            SoundsManager.Play(SoundType.LevelUpgradeGain, ViewInstance.SceneObject);
    }

    [Sample] private static void Sample(PlayerAccount account) => CharacterSamples.Furnish(account);
    [Sample] private static TokenGain Sample() => new(new Reward { Category = RewardCategory.Character, Type = "cat", Amount = 15 });
}

public sealed partial class TokenCelebrationView : CanvasView
{
    [Part] public TokenDisplay Tokens { get; private set; } = null!;
}
