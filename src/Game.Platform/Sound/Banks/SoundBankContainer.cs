namespace Game.Platform.Sound;

/// <summary>The sound banks that the game needs from its start on. Animals bring their own.</summary>
public sealed partial class SoundBankContainer : DataAsset
{
    [Field] private List<string> _soundBankList = [];

    public IReadOnlyList<string> SoundBankList => _soundBankList;
}
