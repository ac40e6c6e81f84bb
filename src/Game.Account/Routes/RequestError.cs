namespace Game.Account.Routes;

/// <summary>The kinds of failure that screens can explain to players.</summary>
public enum RequestError
{
    UnknownServerError = 0,
    Unknown = 1,
    UpdateNeeded = 2,
    UseStaging = 3,
    Ok = 4,
    Created = 5,
    Conflict = 6,
    NotModified = 7,
    BadRequest = 8,
    Forbidden = 9,
    NotFound = 10,
    PreconditionFailed = 11,
    UnprocessableEntity = 12,
    Internal = 13,
    ServiceUnavailable = 14,
}

public static class ClientRequestErrorParser
{
    public static RequestError ParseError(string? errorCode) => errorCode switch
    {
        QuenzaCodes.Unknown => RequestError.Unknown,
        QuenzaCodes.NeedUpdate => RequestError.UpdateNeeded,
        "QOR-011" => RequestError.UseStaging,
        QuenzaCodes.Ok => RequestError.Ok,
        QuenzaCodes.Created => RequestError.Created,
        "QOR-304" => RequestError.NotModified,
        QuenzaCodes.BadRequest => RequestError.BadRequest,
        QuenzaCodes.Forbidden => RequestError.Forbidden,
        QuenzaCodes.NotFound => RequestError.NotFound,
        QuenzaCodes.Conflict => RequestError.Conflict,
        QuenzaCodes.PreconditionFailed => RequestError.PreconditionFailed,
        "QOR-422" => RequestError.UnprocessableEntity,
        QuenzaCodes.Internal => RequestError.Internal,
        QuenzaCodes.Maintenance => RequestError.ServiceUnavailable,
        _ => RequestError.UnknownServerError,
    };
}
