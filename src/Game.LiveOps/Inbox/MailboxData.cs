using Game.Platform.Modules;
using Game.Platform.RemoteSettings;

namespace Game.LiveOps.Inbox;

/// <summary>Where news for players come from.</summary>
public sealed partial class MailboxData : ModuleData
{
    [Field] public ConfigAccess Config { get; set; } = new();
}
