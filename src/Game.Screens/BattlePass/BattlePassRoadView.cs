using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>The two lanes of the battle pass, and the next special reward on them.</summary>
public sealed partial class BattlePassRoadView : RoadView;

/// <summary>
/// One reward of the battle pass. A tap claims it or explains it: <c>&lt;BattlePassRoadReward model="{Premium}" onCollect="CollectPremium"/&gt;</c>.
/// </summary>
public sealed partial class BattlePassRoadReward : Button
{
    [Bind] public partial BattlePassRoadRewardModel? Model { get; set; }

    /// <summary>Raised when the player taps a reward that can be claimed.</summary>
    [Field] public ObjectEvent OnCollect { get; private set; } = new();

    [Handler]
    private void Touch()
    {
        if (Model is not { Reward: { } reward } model)
            return;

        SoundsManager.Play(SoundType.ButtonCommon, SceneObject);
        if (model.IsReady)
            OnCollect.Invoke();
        else
            TooltipView.Explain(RectTransform, RewardView.GetTitle(reward, Pictures.Characters), model.IsWaiting ? Localize("battle_pass_waits") : reward.GetLocalizedTip());
    }

    [Dependency] private static partial RewardPictures Pictures { get; }
}

/// <summary>The number of points of a tier, which hops when the player passes it.</summary>
public sealed partial class BattlePassTierStone : UiBehaviour
{
    private BattlePassTier? _seen;
    private bool _wasReached;

    [Bind] public partial BattlePassTier? Tier { get; set; }

    protected override void Update()
    {
        if (Tier is not { } tier)
            return;

        // The stone is reused for other tiers; a change of the tier is no reason to hop.
        if (ReferenceEquals(_seen, tier) && tier.IsReached && !_wasReached)
            GetComponent<Bounce>()!.Kick(0.4f);

        (_seen, _wasReached) = (tier, tier.IsReached);
    }
}
