/*
 * Shows which environment and server builds the game uses, and edits the custom game server
 * address. The address and its switch live in PlayerPreferences, so this object keeps no copy and
 * QaOptions can forward to it. The remaining options are plain values, and two methods raise test
 * exceptions.
 */
using System.ComponentModel;
using Game.Metagame;
using Game.Metagame.Connection;
using Game.Platform.Cheats;
using Game.Platform.Preferences;
using Game.Platform.Reporting;

namespace Game.Screens.Cheats;

/// <summary>Selects the servers that the game connects to.</summary>
[DebugPage(DebugPages.Cheats)]
[Buttons("Logging", "LogFilterApply")]
public sealed partial class ServerOptions
{
    private const string Info = "Environment Stack Info";
    private const string Networking = "Networking";

    [Dependency] private partial EnvironmentData Servers { get; }
    /// <summary>
    /// May be null, in which case both version texts are empty instead of failing.
    /// </summary>
    [Dependency] private partial MetagameCacheCollection? Caches { get; }

    [Category(Info)] public string Stack => Servers.Id;
    [Category(Info)] public string ServerVersion => Caches?.MetaCache.ServerBuildVersion ?? "";
    [Category(Info)] public string GameServerVersion => Caches?.MetaCache.GameServerBuildVersion ?? "";

    /// <summary>Stored for manual connections.</summary>
    [Category(Networking)]
    public bool UseCustomGameServerIp
    {
        // The preference is a number: 1 means on, and any other value reads as off.
        get => PlayerPreferences.UseCustomGameServerIp == 1;
        set => PlayerPreferences.UseCustomGameServerIp = value ? 1 : 0;
    }

    [Category(Networking)]
    public string ServerIp
    {
        // Passed on as typed, without a check of its form. Setting it does not turn on
        // UseCustomGameServerIp.
        get => PlayerPreferences.CustomGameServerIp;
        set => PlayerPreferences.CustomGameServerIp = value;
    }

    [Category("Info"), UsedBy] public string ContextualOffers { get; set; } = "";
    [Category("Debug"), UsedBy] public bool ToggleBattlePassVersion { get; set; }
    [Category("Logging"), UsedBy("LogFilterApply")] public LogType FilterLogs { get; set; } = LogType.Info;

    /// <summary>Reports a handled exception.</summary>
    [Category("Debug")] public void SendExceptionLog() => ObservabilityToolsWrapper.RecordException(new InvalidOperationException("A tester wants to see this in the crash reports."));

    /// <summary>Throws an exception that is not handled.</summary>
    [Category("Test")] public void RaiseFakeException() => throw new InvalidOperationException("Force exception");
}
