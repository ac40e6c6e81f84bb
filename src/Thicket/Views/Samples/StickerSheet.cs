/*
 * Lists sticker sprites for binding, computed from the configs of characters and stickers on each
 * read.
 */
using Engine;
using Engine.Ui;
using Game.Account.Stickers;
using Game.Match.Animals;
using Game.Match.Stickers;
using Protos;

namespace Thicket.Views;

/// <summary>Shows the stickers of the characters.</summary>
internal sealed partial class StickerSheet : UiBehaviour
{
    private const int Shown = 10;

    [Dependency] private partial AssetDatabase Assets { get; }

    /// <summary>
    /// Ordered by sticker type first: each type is followed through the first ten characters, with
    /// skin 0, before the next type begins.
    /// </summary>
    [Bind]
    public IReadOnlyList<Sprite> Pictures =>
    [
        .. from type in Enum.GetValues<StickerType>()
           from character in Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.Take(Shown)
           select Assets.Load<StickersConfigObject>("StickersConfigData")!.GetStickerSprite(MetagameStickerConfig.GenerateCharacterStickerKey(character.Key, skinId: 0, (int)type)),
    ];
}
