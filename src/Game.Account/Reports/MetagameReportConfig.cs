using Protos;

namespace Game.Account.Reports;

/// <summary>The reasons for which players can be reported.</summary>
public sealed class MetagameReportConfig
{
    private const string Prefix = "reason_type_";

    private ConfigReport _config = new();

    public void UpdateConfig(ConfigReport? config) => _config = config ?? new ConfigReport();

    public bool IsReason(string key) => _config.Reasons.ContainsKey(key);

    /// <summary>The reasons by the keys of their texts.</summary>
    public IReadOnlyDictionary<string, string> GetReasons() => _config.Reasons.ToDictionary(static reason => Prefix + reason.Key, static reason => reason.Value);

    /// <summary>The key of a reason on the server.</summary>
    public static string GetReasonKeyWithoutPrefix(string reasonKey) => reasonKey.StartsWith(Prefix, StringComparison.Ordinal) ? reasonKey[Prefix.Length..] : reasonKey;
}
