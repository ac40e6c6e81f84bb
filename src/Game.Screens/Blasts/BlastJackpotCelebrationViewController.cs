/*
 * Shows one found reward with a sound and closes when the player collects it. The navigation hands
 * the find over through IAbout, and the texts depend on whether it is the grand prize. Collecting
 * only closes the screen; nothing is credited here.
 */
using Engine.Ui;
using Game.Metagame.Rewards;
using Game.Platform.Texts;
using Game.Platform.Sound;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>Celebrates that a duck has hidden a jackpot, in a scene of its own.</summary>
[Screen("BlastJackpotCelebrationView"), Ceremony("BlastJackpotCelebration")]
public sealed partial class BlastJackpotCelebrationViewController : ViewControllerImplementation<BlastJackpotCelebrationView>, IAbout<BlastRewardMetadata>
{
    /// <summary>
    /// Take has to fill this before the bound properties are read, as they all derive from it.
    /// </summary>
    private BlastRewardMetadata _found;

    [Bind] public Reward Reward => _found.RewardProposed;
    [Bind] public bool IsGrandPrize => _found.IsGrandPrize;
    [Bind, TextKey] public string TitleKey => IsGrandPrize ? "congratulations" : "way_to_go";
    [Bind, TextKey] public string DescriptionKey => IsGrandPrize ? "grand_prize_won_message" : "jackpot_found_message";
    [Bind, TextKey] public string ButtonKey => IsGrandPrize ? "collect_grand_prize" : "button_collect";
    /// <summary>
    /// RewardView only decides whether an amount is worth showing. The text itself uses the raw
    /// number, so 500 becomes "+500".
    /// </summary>
    [Bind] public string Amount => IsGrandPrize || Widgets.RewardView.GetAmount(Reward).Length == 0 ? "" : $"+{Reward.Amount}";

    Type IAbout.ModelType => typeof(BlastRewardMetadata);
    /// <summary>
    /// The cast throws for any model that is not of the type named by ModelType.
    /// </summary>
    void IAbout.Take(object model) => _found = (BlastRewardMetadata)model;

    protected override void Present()
    {
        base.Present();
        SoundsManager.Play(SoundType.BlastCelebration, ViewInstance.SceneObject);
    }

    [Handler] private void Collect() => Close();

    [Sample]
    private static BlastRewardMetadata Sample()
    {
        var jackpot = new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 500 };
        return new(jackpot, CollectedRewards.None, IsJackpot: true, IsGrandPrize: false);
    }
}

public sealed partial class BlastJackpotCelebrationView : CanvasView;
