namespace Game.Account.Routes;

/// <summary>The result codes of requests.</summary>
public static class QuenzaCodes
{
    /// <summary>No valid answer arrived.</summary>
    public const string Unknown = "QOR-000";

    public const string NeedUpdate = "QOR-010";
    public const string Ok = "QOR-200";
    public const string Created = "QOR-201";
    public const string BadRequest = "QOR-400";
    public const string Unauthorized = "QOR-401";
    public const string Forbidden = "QOR-403";
    public const string NotFound = "QOR-404";
    public const string Timeout = "QOR-408";
    public const string Conflict = "QOR-409";
    public const string PreconditionFailed = "QOR-412";

    /// <summary>The player, or all players at the same address, have sent too many requests of this kind.</summary>
    public const string TooMany = "QOR-429";

    public const string Banned = "QOR-499";
    public const string Internal = "QOR-500";
    public const string Maintenance = "QOR-503";
    public const string Migration = "QOR-530";
}
