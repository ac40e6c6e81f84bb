# Sourced by ./test: downloads nats-server and etcd, which a cluster of servers needs. Tests start them; nothing is installed.

services=~/.cache/thicket/services

has_services() {
    [[ -x $services/nats-server && -x $services/etcd ]] || (PATH=$PATH:/usr/sbin && command -v nats-server && command -v etcd) >/dev/null
}

download_services() {
    local once="-o Acquire::Retries=0"
    apt-get $once download nats-server etcd-server && return
    $([[ $(id -u) = 0 ]] || echo sudo -n) apt-get $once update -qq
    apt-get $once download nats-server etcd-server
}

unpack_services() {
    local packages package
    packages=$(mktemp -d)
    if cd "$packages" && download_services; then
        for package in *.deb; do dpkg-deb -x "$package" .; done
        mkdir -p "$services"
        mv usr/sbin/nats-server usr/bin/etcd "$services"
    fi

    rm -rf "$packages"
}

has_services || (unpack_services) &>/dev/null || true
has_services || echo "nats-server and etcd-server cannot be fetched, so tests of clusters are left out"
