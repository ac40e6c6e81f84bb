using Protos;

namespace Game.Account.Stickers;

/// <summary>The stickers of the game, and who has which from the start.</summary>
public sealed class MetagameStickerConfig
{
    private ConfigSticker _config = new();

    public void UpdateConfig(ConfigSticker? config) => _config = config ?? new ConfigSticker();
}
