using Engine.Ui;
using Game.Account.Modes;
using Game.Metagame;
using Game.Metagame.Modes;
using Game.Platform.Texts;
using Game.Screens.Widgets;

namespace Game.Screens.Modes;

/// <summary>Says what the player's team plays, and leads to the other modes: <c>&lt;GameModeButton onClick="ChooseMode"/&gt;</c>.</summary>
public sealed partial class GameModeButton : Button
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial GameModesConfigObject Config { get; }
    [Dependency] private static partial GameModeSchedule Schedule { get; }
    [Dependency] private static partial RewardPictures Pictures { get; }

    [Bind] public string NameKey => Caches.TeamCache.ActualGameMode is { } mode ? Config.GetGameModeAssetsList(mode.Type).GameModeTeamTypeLocalizationKey is { Length: > 0 } key ? key : mode.Type.GetNameKey() : "";

    /// <summary>One face leaves the name room in the middle.</summary>
    [Bind] public bool IsAlone => Faces.Count == 1;

    /// <summary>The animals of a team. Who plays alone sees his own, or he would take another one for his choice.</summary>
    [Bind] public IReadOnlyList<Sprite> Faces => Caches.TeamCache.ActualGameMode is { } mode ? FindFaces(mode.Type) : [];

    /// <summary>How long the mode can still be played; empty where nothing changes.</summary>
    [Bind] public string Countdown => Caches.TeamCache.ActualGameModeSlot is { } slot && Schedule.GetGameModeCountdown(slot) is { } left ? TimeTexts.PrettyStringFromSeconds((long)left.TotalSeconds) : "";

    /// <summary>Something new anywhere counts more than what there is to say about the chosen mode.</summary>
    [Bind]
    public string TagKey => Schedule.Slots.Any(static slot => Schedule.GetGameModeTag(slot) == GameModeTag.New) ? GameModeTag.New.GetTextKey()
        : Caches.TeamCache.ActualGameModeSlot is { } own && Schedule.GetGameModeTag(own) is { } tag ? tag.GetTextKey() : "";

    private IReadOnlyList<Sprite> FindFaces(GameModeType mode) =>
        mode == GameModeType.Solo && Caches.InventoryCache.GetSelectedCharacter() is { } own && Pictures.FindPhoto(own.Id, own.ActiveSkin) is var photo && photo.Exists()
            ? [photo]
            : Config.GetGameModeAssetsList(mode).AvatarImages;
}

/// <summary>What players read on a tag.</summary>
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
