using Game.Platform.Modules;
using Game.Platform.RemoteSettings;

namespace Game.LiveOps.Inbox;

/// <summary>The address of the mailbox service.</summary>
public sealed partial class MailboxData : ModuleData
{
    [Field] public ConfigAccess Config { get; set; } = new();
}
