using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame;
using Game.Metagame.Modes;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Modes;

/// <summary>Shows the mode of the player's team, and opens the choice of modes: <c>&lt;GameModeButton onClick="ChooseMode"/&gt;</c>.</summary>
public sealed partial class GameModeButton : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial GameModesConfigObject Config { get; }
    [Dependency] private static partial GameModeSchedule Schedule { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    [Bind] public string NameKey => Caches.TeamCache.ActualGameMode is { } mode ? Config.GetGameModeAssetsList(mode.Type).GameModeTeamTypeLocalizationKey is { Length: > 0 } key ? key : mode.Type.GetNameKey() : "";

    /// <summary>Whether there is only one face, so that the name has space in the middle.</summary>
    [Bind] public bool IsAlone => Faces.Count == 1;

    /// <summary>The faces of a typical team. In the solo mode it is the player's own animal, so that no other animal seems to be selected.</summary>
    [Bind] public IReadOnlyList<Sprite> Faces => Caches.TeamCache.ActualGameMode is { } mode ? FindFaces(mode.Type) : [];

    /// <summary>The time until the mode ends; empty if it does not change.</summary>
    [Bind] public string Countdown => Caches.TeamCache.ActualGameModeSlot is { } slot && Schedule.GetGameModeCountdown(slot) is { } left ? TimeTexts.PrettyStringFromSeconds((long)left.TotalSeconds) : "";

    /// <summary>The tag on the button. A new mode in any slot has priority over the tag of the selected mode.</summary>
    [Bind]
    public string TagKey => Schedule.Slots.Any(static slot => Schedule.GetGameModeTag(slot) == GameModeTag.New) ? GameModeTag.New.GetTextKey()
        : Caches.TeamCache.ActualGameModeSlot is { } own && Schedule.GetGameModeTag(own) is { } tag ? tag.GetTextKey() : "";

    private IReadOnlyList<Sprite> FindFaces(GameModeType mode) =>
        mode == GameModeType.Solo && Caches.InventoryCache.GetSelectedCharacter() is { } own && Pictures.FindPhoto(own.Id, own.ActiveSkin) is var photo && photo.Exists()
            ? [photo]
            : Config.GetGameModeAssetsList(mode).AvatarImages;
}

/// <summary>The texts of tags.</summary>
internal static class GameModeTagTexts
{
    public static string GetTextKey(this GameModeTag tag) => tag switch
    {
        GameModeTag.Hot => "game_mode_hot",
        GameModeTag.Recommended => "game_mode_recommended",
        GameModeTag.LastChance => "game_mode_last_chance",
        _ => "game_mode_new",
    };
}
