using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Game.Testing;

/// <summary>A real NATS and etcd for one test, which can kill and restart them.</summary>
public sealed class ClusterServices : IDisposable
{
    private static readonly string[] Folders =
    [
        Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.UserProfile), ".cache", "thicket", "services"),
        .. (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator),
        "/usr/sbin",
    ];

    private readonly DirectoryInfo _folder = Directory.CreateTempSubdirectory("cluster");

    public ClusterServices()
    {
        Assert.SkipWhen(Find("nats-server") == null || Find("etcd") == null, "nats-server or etcd is missing; ./test fetches both.");
        Nats = new Service("nats-server", port => $"-a 127.0.0.1 -p {port}");
        var data = Path.Combine(_folder.FullName, "etcd");
        Etcd = new Service("etcd", port => $"--data-dir {data} --listen-client-urls http://127.0.0.1:{port} --advertise-client-urls http://127.0.0.1:{port} --listen-peer-urls http://127.0.0.1:0 --heartbeat-interval 10 --election-timeout 100");
    }

    public Service Nats { get; }

    public Service Etcd { get; }

    public string NatsAddress => $"nats://127.0.0.1:{Nats.Port}";

    public string EtcdAddress => $"http://127.0.0.1:{Etcd.Port}";

    public void Dispose()
    {
        Nats.Kill();
        Etcd.Kill();
        _folder.Delete(recursive: true);
    }

    private static string? Find(string program) => Folders.Select(folder => Path.Combine(folder, program)).FirstOrDefault(File.Exists);

    /// <summary>One of the two servers. It keeps its port when it restarts.</summary>
    public sealed class Service
    {
        /// <summary>
        /// A shell script that runs a program and kills it when its standard input closes, which also happens when the tests' own process crashes.
        /// </summary>
        private const string Leash = """exec 3<&0; (read -r _ <&3; kill -9 $$) >/dev/null 2>&1 & exec "$0" "$@" 3<&- </dev/null""";

        private readonly string _program;
        private readonly Func<int, string> _describe;
        private Process? _process;

        internal Service(string program, Func<int, string> describe)
        {
            (_program, _describe) = (Find(program)!, describe);
            do
                Port = FreePort.Find();
            while (!TryStart());
        }

        public int Port { get; }

        /// <summary>Kills the server without a clean shutdown, like a power cut.</summary>
        public void Kill()
        {
            _process?.Kill();
            _process?.WaitForExit();
            _process?.Dispose();
            _process = null;
        }

        /// <param name="options">Further arguments, for this start only.</param>
        public void Start(params string[] options) => Assert.True(TryStart(options));

        /// <returns>False if another program uses the port.</returns>
        private bool TryStart(params string[] options)
        {
            _process = Process.Start(new ProcessStartInfo("/bin/sh", ["-c", Leash, _program, .. _describe(Port).Split(' '), .. options]) { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true })!;
            _process.OutputDataReceived += static (_, _) => { };
            _process.ErrorDataReceived += static (_, _) => { };
            _process.BeginOutputReadLine();
            _process.BeginErrorReadLine();
            while (!_process.HasExited)
            {
                if (IsListening())
                    return true;

                Thread.Sleep(5);
            }

            Kill();
            return false;
        }

        private bool IsListening()
        {
            using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
            try
            {
                socket.Connect(IPAddress.Loopback, Port);
                return true;
            }
            catch (SocketException)
            {
                return false;
            }
        }
    }
}
