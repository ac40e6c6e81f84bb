using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Players;
using Game.Platform.Objects;

namespace Game.Match.Stickers;

/// <summary>Tells whose a sticker is.</summary>
internal static class StickerOwnership
{
    /// <summary>The player may show the sticker: he brought it into the match, wears an item that is used by it, or says something to his team.</summary>
    public static bool HasSticker(this SceneObject player, string? sticker)
    {
        if (sticker == null)
            return false;

        if (StickerGameInput.IsForTeam(sticker) || (player.GetComponent<PlayerController>() is { Profile: { } profile } && profile.StickerDeck.Contains(sticker)))
            return true;

        foreach (var item in player.Each<StickerItemController>())
        {
            if (item.Sticker == sticker)
                return true;
        }

        return false;
    }
}
