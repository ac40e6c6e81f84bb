using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Game.Testing;

/// <summary>The real NATS and etcd, started for one test, which may kill and start them as it likes.</summary>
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

    /// <summary>One of the two, which keeps its port from start to start.</summary>
    public sealed class Service
    {
        /// <summary>Runs a program that is killed when its input ends, as it does with the program of the tests, however that ends.</summary>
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

        /// <summary>Ends it as a power cut would.</summary>
        public void Kill()
        {
            _process?.Kill();
            _process?.WaitForExit();
            _process?.Dispose();
            _process = null;
        }

        public void Start() => Assert.True(TryStart());

        /// <returns>False when the port is somebody else's.</returns>
        private bool TryStart()
        {
            _process = Process.Start(new ProcessStartInfo("/bin/sh", ["-c", Leash, _program, .. _describe(Port).Split(' ')]) { RedirectStandardInput = true, RedirectStandardOutput = true, RedirectStandardError = true })!;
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
