using Game.Match.Input;
using Game.Match.Items;
using Game.Match.Players;
using Game.Platform.Objects;

namespace Game.Match.Stickers;

/// <summary>Checks whether a player may show a sticker.</summary>
internal static class StickerOwnership
{
    /// <summary>Whether the sticker is in the player's deck, belongs to one of the player's items, or is a message to the team.</summary>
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
