using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Stickers;

/// <summary>Shows the stickers of a player on clients.</summary>
[Shows<PlayerController>]
public sealed partial class StickerRendererController : GameBehaviour, ISticker
{
    [Dependency] private partial GameCore Core { get; }

    private StickerRenderer? _renderer;

    /// <summary>Whether the player has died after sending the sticker. Players who are knocked down call for help by stickers.</summary>
    private bool IsGone => GetComponent<HealthController>() is { } health && (health.AwaitingRespawn || health.IsReallyDead());

    public void ShowSticker(string stickerType, short stickerDuration)
    {
        var stickers = GameCore.Config.Find<StickersConfigObject>();
        var animal = GetComponent<PlayerRendererController>()!.Character;
        if (!stickers.Exists() || !animal.Exists() || IsGone)
            return;

        var sticker = stickers.GetStickerData(stickerType, GetComponent<PlayerController>() is { Profile.IsSubscriber: true });
        if (sticker == StickerViewData.Empty)
            return;

        if (!_renderer.Exists())
        {
            _renderer = Core.SceneObjectFactory.Instantiate<StickerRenderer>();
            _renderer.Transform.SetParent(animal.StickerUITransform, keepWorldPose: false);
        }

        _renderer.Show(sticker, stickerDuration / 1000f);
    }
}
