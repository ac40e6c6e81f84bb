using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Platform.Texts;
using Protos;

namespace Game.Screens.Widgets;

/// <summary>
/// An animal or item that has received tokens or is new: <c>&lt;TokenDisplay id="tokens" reward="{Reward}"/&gt;</c>. The account already contains the
/// tokens, and the bar starts without them.
/// </summary>
public sealed partial class TokenDisplay : UiBehaviour
{
    [Dependency] private static partial MetagameCacheCollection? Caches { get; }

    [Part] private UpgradeBar _bar = null!;

    private int _won;

    [Bind] public partial Reward? Reward { get; set; }

    /// <summary>Shows the progress to the next level.</summary>
    [Bind] public partial bool ShowsBar { get; set; } = true;

    [Bind] public bool IsNew => Reward is { IsOrWasLocked: true } or { IsCharacter: true, Amount: 1 };
    [Bind] public bool HasBar => ShowsBar && !IsNew && Owned != null;
    [Bind] public bool HasRays => Rarity >= MetagameRarityType.Epic || IsNew;
    [Bind] public int Level => Owned?.LevelForUI ?? 0;
    [Bind] public string Caption => IsNew ? Localize("new_with_exclamation", TextProcessingMode.AllUpperCase) : "";
    [Bind]
    public Color RayColor => Rarity switch
    {
        MetagameRarityType.Legendary => new Color(1, 0.85f, 0.3f, 0.9f),
        MetagameRarityType.Epic => new Color(0.85f, 0.6f, 1, 0.9f),
        >= MetagameRarityType.Unique => new Color(1, 0.5f, 0.55f, 0.9f),
        _ => new Color(1, 1, 1, 0.8f),
    };

    private MetagameRarityType Rarity => Reward == null ? MetagameRarityType.None : RewardPictures.GetRarity(Reward);

    private IUpgradable? Owned => Reward == null ? null : Caches?.InventoryCache.GetUpgradable(Reward);

    /// <summary>Adds the won tokens to the bar.</summary>
    public void PlayUpgradingAnimation(Action? onFinish = null)
    {
        if (HasBar && Owned is { ReachedMaxLevel: false })
            _bar.PlayUpgradingAnimation(_won, onFinish);
        else
            onFinish?.Invoke();
    }

    public void SkipUpgradeBarFillingAnimation() => _bar.SkipUpgradeAnimation();

    protected override void OnEnable() => OnRewardChanged();

    partial void OnRewardChanged()
    {
        if (!_bar.Exists() || Owned is not { } owned)
            return;

        if (owned.ReachedMaxLevel)
        {
            _bar.SetMaxLevel();
            return;
        }

        // An item may have levelled up already. The tokens used for that do not show any more.
        _won = Math.Min((int)Reward!.Amount, owned.CurrentAmountOfTokens);
        _bar.Setup(owned.CurrentAmountOfTokens - _won, owned.AmountOfTokensToUpgrade, showArrowAnimation: true);
        _bar.GainedTokens = _won;
    }
}
