using Engine.Ui;
using Game.Account.Rewards;
using Game.Match.Animals;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Lists everything that a legendary skin changes: <c>&lt;SkinBenefits skin="{Reward}"/&gt;</c>. Empty for other skins, which change only the animal's look.</summary>
public sealed partial class SkinBenefits : UiBehaviour
{
    [Dependency] private static partial RewardPictures Pictures { get; }

    [Bind] public partial Reward? Skin { get; set; }

    [Bind] public string Lines => List(Skin);

    /// <returns>One benefit in each line.</returns>
    public static string List(Reward? skin) =>
        skin is { IsSpecificSkin: true } && Pictures.FindCharacter(skin.Type) is var animal && animal.Exists()
            && Array.Find(animal.Skins, known => known.Id == skin.Amount) is { Benefits: { Length: > 0 } others }
            ? string.Join('\n', others.Select(static benefit => $"skin_benefit_{benefit}".ToLowerInvariant()).Prepend("skin_benefit_character_model").Select(static key => $"• {Localize(key)}"))
            : "";
}
