using Game.Platform.Texts;

namespace Game.Screens.Support;

/// <summary>How players reach people who help them, by the number of the channel that this edition of the game comes from.</summary>
public sealed partial class SupportContacts : DataAsset
{
    private const int Usual = 1;

    /// <summary>Keys of texts, or web addresses.</summary>
    [Field] public Dictionary<int, string> Channels { get; private set; } = [];

    /// <summary>The key of what players in debt are told.</summary>
    [Field, TextKey] public string Debt { get; private set; } = "";

    /// <summary>What to show for a channel.</summary>
    public string GetInfoByChannelId(int channel)
    {
        if (Channels.TryGetValue(channel, out var info))
            return info;

        Log.Error($"Unexpected customer service channel id when creating support popup: {channel}");
        return Channels.GetValueOrDefault(Usual, "");
    }
}
