using System.Numerics;
using Engine.Ui;
using Game.Account.Rewards;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Blasts;

/// <summary>A prize of a blast, in any size: <c>&lt;BlastRewardView reward="{Prize}"/&gt;</c>. Jackpots are labelled, and shine.</summary>
public sealed partial class BlastRewardView : UiBehaviour
{
    [Bind] public partial Reward? Reward { get; set; }

    /// <summary>A text in place of the amount.</summary>
    [Bind] public partial string JackpotText { get; set; } = "";

    [Bind] public partial bool ShowsAmount { get; set; }
    [Bind] public partial bool IsJackpot { get; set; }

    [Bind] public bool HasPicture => Reward is { Category: not RewardCategory.Empty };

    /// <summary>The picture is smaller if there is a text below it.</summary>
    [Bind] public Vector2 PictureSize => new(0, Amount.Length + JackpotText.Length > 0 ? 150 : 196);

    [Bind] public string Amount => !HasPicture || JackpotText.Length > 0 || !ShowsAmount || Reward!.GetAmount() == 1 ? "" : RewardView.GetAmount(Reward!);
}
