using System.Security.Cryptography;
using System.Text;
using Game.Account.Matches;
using Game.Account.Routes;
using Game.Match.Hosting;
using Google.Protobuf;
using Protos;

namespace Game.Match.Flow;

/// <summary>Stores players' results on disk until a metagame server has accepted them, so that they survive a crash of this program.</summary>
/// <remarks>
/// Several match servers may share the folder. Reporting a result is idempotent. The write time of a file is the end of its match.
/// A refused file has its access time set to the future, and is not sent again before then.
/// </remarks>
public sealed class KeptResults(string folder)
{
    private const string Ending = ".result";

    /// <summary>Age at which a result counts as left behind: a match server that still runs would have sent it by now.</summary>
    private static readonly TimeSpan LeftBehindAge = TimeSpan.FromSeconds(5);

    /// <summary>Age at which a result counts as forgotten: any other match server on this machine would have sent it by now.</summary>
    private static readonly TimeSpan ForgottenAge = TimeSpan.FromSeconds(15);

    /// <summary>Pause after a refusal. Other results may still be accepted; this one waits until the metagame server is repaired.</summary>
    private static readonly TimeSpan PauseAfterRefusal = TimeSpan.FromMinutes(10);

    /// <summary>Age at which a refused result is deleted: accounts no longer accept it.</summary>
    private static readonly TimeSpan ExpiryAge = TimeSpan.FromDays(30);

    /// <summary>Whether results were left behind that no running match server sends.</summary>
    public bool AreForgotten => FindRest(ForgottenAge).Any();

    private static DateTime Now => TimeProvider.System.GetUtcNow().UtcDateTime;

    /// <summary>Opens the folder that the match servers of this machine share.</summary>
    /// <param name="programFolder">The folder for data that must outlive the program.</param>
    public static KeptResults Open(string programFolder, ServerDefines defines) =>
        // Each deployment has its own folder: the accounts of another deployment do not know these players.
        new(Path.Combine(programFolder, "results", defines.IsInCluster ? defines.RoomStack : ""));

    /// <remarks>Does not wait for the disk itself: a file that the system has accepted survives a crash of this program.</remarks>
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

    /// <summary>Sends results that other match servers left behind when they crashed.</summary>
    public async Task SendRest(IMatchRemote metagame)
    {
        foreach (var path in FindRest(LeftBehindAge))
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
                // No metagame server answers.
                return;
            }
            catch (RequestException refusal) when (Now - File.GetLastWriteTimeUtc(path) > ExpiryAge)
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
                // Another match server has sent and deleted the file, or the disk fails, which is logged elsewhere.
            }
        }
    }

    private string[] FindRest(TimeSpan age)
    {
        try
        {
            return Directory.Exists(folder) ? [.. Directory.GetFiles(folder, $"*{Ending}").Where(path => IsFar(File.GetLastWriteTimeUtc(path), age) && !IsPaused(path))] : [];
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Looks again later, since the operator may give the folder back to this program's user.
            UnsavedFiles.Tell("Results of matches", folder, exception);
            return [];
        }
    }

    /// <summary>
    /// Whether a time is longer ago than an age. A time far in the future counts, too: the machine's clock was wrong when it was written.
    /// </summary>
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
            // The file will be sent again, unless another match server has deleted it.
        }
    }

    private string PathOf(PlayerExitArgs result) =>
        Path.Combine(folder, Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes($"{result.MatchID} {result.PlayerID}")).AsSpan(0, 16)) + Ending);
}
