using Game.Platform.Assets;

namespace Game.Platform.Sound;

/// <summary>The sound banks that are needed from the start. Those of animals are loaded with the animals.</summary>
public sealed partial class SoundBankContainer : DataAsset
{
    [Field] private List<string> _soundBankList = [];

    [AssetName] public IReadOnlyList<string> SoundBankList => _soundBankList;
}
