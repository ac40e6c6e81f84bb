using System.Security.Cryptography;
using System.Text;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Google.Protobuf;
using Protos;

namespace Game.Match.Flow;

/// <summary>Keeps players' results on disk until a metagame server has accepted them, whatever becomes of this program.</summary>
/// <remarks>
/// Several match servers may share the folder. A result that arrives twice counts once. Each file was last written when its match ended; one that was
/// refused has its last access in the future, and is left alone until then.
/// </remarks>
public sealed class KeptResults(string folder)
{
    private const string Ending = ".result";

    /// <summary>By then a match server that lives has sent its results itself, if that was possible.</summary>
    private static readonly TimeSpan TimeToSend = TimeSpan.FromSeconds(5);

    /// <summary>By then another match server on the machine has sent them, if there is one.</summary>
    private static readonly TimeSpan LongestRest = TimeSpan.FromSeconds(15);

    /// <summary>The others may be more welcome. This one waits for a metagame server that is mended.</summary>
    private static readonly TimeSpan PauseAfterRefusal = TimeSpan.FromMinutes(10);

    /// <summary>By then no accounts count a result any more.</summary>
    private static readonly TimeSpan LongestWait = TimeSpan.FromDays(30);

    /// <summary>Results were left behind, and no match server cares for them.</summary>
    public bool AreForgotten => FindRest(LongestRest).Any();

    private static DateTime Now => TimeProvider.System.GetUtcNow().UtcDateTime;

    /// <summary>Those of this machine's match servers.</summary>
    /// <param name="programFolder">Where the program keeps what must outlive it.</param>
    public static KeptResults Open(string programFolder, ServerDefines defines) =>
        // Servers of another deployment would take the results to accounts that know nothing of these players.
        new(Path.Combine(programFolder, "results", defines.IsInCluster ? defines.RoomStack : ""));

    /// <remarks>The match goes on as soon as the system has the file: it is there when this program is killed.</remarks>
    public void Keep(PlayerExitArgs result)
    {
        var path = PathOf(result);
        try
        {
            Directory.CreateDirectory(folder);
            File.WriteAllBytes($"{path}.{Environment.ProcessId}", result.ToByteArray());
            AtomicFile.Replace(path, $"{path}.{Environment.ProcessId}");
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            ServerLog.LogException(exception, "The result of {playerID} is lost if this server ends before it is accepted", result.PlayerID);
        }
    }

    public void Forget(PlayerExitArgs result) => Delete(PathOf(result));

    /// <summary>Sends what match servers have left behind that ended too early.</summary>
    public async Task SendRest(IMatchRemote metagame)
    {
        foreach (var path in FindRest(TimeToSend))
        {
            try
            {
                var result = PlayerExitArgs.Parser.ParseFrom(File.ReadAllBytes(path));
                await metagame.PlayerExitRoom(result);
                Delete(path);
                ServerLog.LogInfo("The result of {playerID} in match {matchID} was left behind, and counts now", result.PlayerID, result.MatchID);
            }
            catch (RequestException failure) when (failure.Code is QuenzaCodes.NotFound or QuenzaCodes.Timeout or QuenzaCodes.Unknown)
            {
                // Nobody is there.
                return;
            }
            catch (RequestException refusal) when (Now - File.GetLastWriteTimeUtc(path) > LongestWait)
            {
                ServerLog.LogError("{path} is refused, too old to wait any longer, and deleted, code: {code}", path, refusal.Code);
                Delete(path);
            }
            catch (RequestException refusal)
            {
                ServerLog.LogError("{path} is refused and has to wait, code: {code}", path, refusal.Code);
                Try(() => File.SetLastAccessTimeUtc(path, Now + PauseAfterRefusal));
            }
            catch (InvalidProtocolBufferException exception)
            {
                ServerLog.LogException(exception, "{path} is damaged, and cannot count", path);
                Try(() => File.Move(path, $"{path}.damaged", overwrite: true));
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // Another server was faster, or the disk is at fault, which the log knows.
            }
        }
    }

    private string[] FindRest(TimeSpan age) =>
        Directory.Exists(folder) ? [.. Directory.GetFiles(folder, $"*{Ending}").Where(path => IsFar(File.GetLastWriteTimeUtc(path), age) && !IsPaused(path))] : [];

    /// <summary>Whether a time is so long ago. One that is yet to come is from before the machine's clock was put right.</summary>
    private static bool IsFar(DateTime time, TimeSpan age) => Now - time is var passed && (passed > age || passed < -age);

    private static bool IsPaused(string path) => File.GetLastAccessTimeUtc(path) - Now is var left && left > TimeSpan.Zero && left <= PauseAfterRefusal;

    private static void Delete(string path) => Try(() => File.Delete(path));

    private static void Try(Action change)
    {
        try
        {
            change();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // It will be sent again, unless another server was faster.
        }
    }

    private string PathOf(PlayerExitArgs result) =>
        Path.Combine(folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes($"{result.MatchID} {result.PlayerID}")).AsSpan(0, 16)) + Ending);
}
