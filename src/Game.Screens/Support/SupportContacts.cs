using Game.Platform.Texts;

namespace Game.Screens.Support;

/// <summary>The contacts of the support, by the number of the channel through which the game was distributed.</summary>
public sealed partial class SupportContacts : DataAsset
{
    private const int Usual = 1;

    /// <summary>The contact for each channel: a text's key, or a web address.</summary>
    [Field] public Dictionary<int, string> Channels { get; private set; } = [];

    /// <summary>Key of the text for players who owe gold or gems.</summary>
    [Field, TextKey] public string Debt { get; private set; } = "";

    /// <summary>Returns the contact for a channel.</summary>
    public string GetInfoByChannelId(int channel)
    {
        if (Channels.TryGetValue(channel, out var info))
            return info;

        Log.Error($"Unexpected customer service channel id when creating support popup: {channel}");
        return Channels.GetValueOrDefault(Usual, "");
    }
}
