/*
 * Fetches the wheel groups of one player over HTTP and returns either the parsed answer or an
 * error, so that WheelModule can await a networking call that reports through a callback.
 */
using System.Globalization;
using Game.Platform.Web;
using Google.Protobuf;
using Protos;

namespace Game.LiveOps.Modules;

public interface IWheelApi
{
    /// <summary>Loads the player's wheels.</summary>
    /// <exception cref="InvalidProtocolBufferException">The answer cannot be read.</exception>
    Task<(GroupedWheelsResponse? Wheels, Error? Error)> GetGroupedWheels(string traceId);
}

/// <summary>The HTTP client of the wheel service.</summary>
public sealed class WheelApi(string url, string token, int gameId, string playerId) : IWheelApi
{
    public async Task<(GroupedWheelsResponse? Wheels, Error? Error)> GetGroupedWheels(string traceId)
    {
        var end = new TaskCompletionSource<SecureNetworking.Response?>();
        SecureNetworking.Get(
            url, string.Create(CultureInfo.InvariantCulture, $"/api/v1/games/{gameId}/player/{playerId}/wheels"), "", "", end.SetResult,
            new() { ["platform"] = "PLATFORM_ANDROID" },
            new() { ["Authorization"] = token, ["liveops-trace-id"] = traceId });
        var response = await end.Task;
        // The body is parsed only if Error.Of finds no error, so just one part of the pair is set.
        // A parsing exception goes on to the caller.
        return Error.Of(response) is { } error ? (null, error) : (JsonParserUtils.NewParser().Parse<GroupedWheelsResponse>(response!.DataAsText), null);
    }
}
