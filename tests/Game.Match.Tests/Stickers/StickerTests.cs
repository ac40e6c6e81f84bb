/*
 * Checks how StickersConfigObject chooses between its own stickers and those injected from
 * outside, and which background they get. The constructor prepares one config for all tests, with
 * keys that each stand for a different case. The sprites have no content and are told apart by
 * identity alone.
 */
using Engine.Ui;
using Game.Match.Stickers;
using Game.Platform.Sound;
using Game.Testing;

namespace Game.Match.Tests.Stickers;

public sealed class StickerTests : RuntimeTest
{
    private readonly Sprite _own = new(null, default);
    private readonly Sprite _later = new(null, default);
    private readonly Sprite _random = new(null, default);
    private readonly StickersConfigObject _stickers;

    public StickerTests()
    {
        _stickers = new StickersConfigObject
        {
            RandomSticker = _random,
            TeamStickers = ["help"],
            LocalStickersByKeyWithSound = new() { ["laugh"] = new LocalStickerInfo { Sprite = _own, Sound = SoundType.ButtonOk } },
        };
        _stickers.InjectRemoteSticker("help", new StickerInfo());
        // The second injection under the same key replaces the first, so "help" ends up with this
        // image.
        _stickers.InjectRemoteSticker("help", new StickerInfo { IsInAssetCatalog = true, Image = _later });
        _stickers.InjectRemoteSticker("laugh", new StickerInfo { ImageAssetPath = "nowhere", Sound = SoundType.ButtonHelp });
        _stickers.InjectRemoteSticker("cry", new StickerInfo { ImageAssetPath = "nowhere" });
    }

    [Fact]
    public void Pictures_and_sounds_are_looked_up_the_other_way_round()
    {
        // For "laugh" both kinds exist: the picture comes from the local sticker, the sound from
        // the injected one. The picture of "cry" cannot be found anywhere, so the random sticker
        // takes its place.
        Assert.Same(_own, _stickers.GetStickerSprite("laugh"));
        Assert.Equal(SoundType.ButtonHelp, _stickers.GetStickerSound("laugh"));
        Assert.Same(_later, _stickers.GetStickerSprite("help"));
        Assert.Same(_random, _stickers.GetStickerSprite("cry"));
        Assert.Equal(StickerViewData.Empty, _stickers.GetStickerData("unknown", hasBattlePass: true));
    }

    [Theory]
    [InlineData("help", false, 0)]
    [InlineData("help", true, 1)]
    [InlineData("laugh", false, 1)]
    public void Team_stickers_are_blue_without_a_battle_pass(string key, bool hasBattlePass, float red) =>
        Assert.Equal(red, _stickers.GetStickerData(key, hasBattlePass).ColorBackground.R);
}
